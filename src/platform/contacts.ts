import { presentFormAsync } from "expo-contacts/legacy";
import { PermissionsAndroid, Platform } from "react-native";

export interface NewContact {
  displayName: string;
  familyName: string;
  phoneNumbers: { label: string; number: string }[];
}

export const canSaveContacts = Platform.OS !== "web";

/** Opens the phone's form for a new contact, filled in. Does nothing when the user refuses access to the contacts. */
export async function openNewContactForm({ familyName, phoneNumbers }: NewContact): Promise<void> {
  if (Platform.OS === "android" && !(await requestContactsPermission())) return;
  // Android shows no name without a first name, and none at all in the library's newer form.
  const name = Platform.OS === "android" ? { firstName: familyName } : { lastName: familyName };
  const contact = { contactType: "person" as const, name: familyName, ...name, phoneNumbers };
  await presentFormAsync(null, contact, { isNew: true, cancelButtonTitle: "取消" });
}

async function requestContactsPermission() {
  const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.READ_CONTACTS, {
    title: "需要权限",
    message: "没权限我不能保存，请授权写权限",
    buttonPositive: "确定",
  });
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}
