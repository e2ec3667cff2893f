import { Contact } from "expo-contacts";
import { PermissionsAndroid, Platform } from "react-native";

export interface NewContact {
  displayName: string;
  familyName: string;
  phoneNumbers: { label: string; number: string }[];
}

export const hasContacts = Platform.OS !== "web";

/** Opens the phone's own form for a new contact, filled; nothing happens when the user refuses the access. */
export async function openNewContactForm({ familyName, phoneNumbers }: NewContact): Promise<void> {
  if (Platform.OS === "android" && !(await mayReadContacts())) return;
  await Contact.presentCreateForm({ familyName, phones: phoneNumbers });
}

async function mayReadContacts() {
  const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.READ_CONTACTS, {
    title: "需要权限",
    message: "没权限我不能保存，请授权写权限",
    buttonPositive: "确定",
  });
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}
