import { alert } from "@/navigation/alert";
import { openNewContactForm, type NewContact } from "@/platform/contacts";
import { openLink } from "@/platform/links";

/** Percent-encodes characters that would end the address or add to it. "@" and "+" stay as they are. */
const encode = (value: string) => encodeURIComponent(value).replace(/%40|%2B/g, decodeURIComponent);

function confirm(title: string, message: string, action: () => void) {
  alert(title, message, [
    { text: "取消", style: "cancel" },
    { text: "确定", onPress: action },
  ]);
}

/** Asks for confirmation, then opens the phone's dialer with the number. */
export function callPhone(number: string) {
  confirm("拨打电话", number, async () => {
    const opened = await openLink(`tel:${encode(number)}`);
    if (!opened) alert(`Can not handle tel:${number}`);
  });
}

/** Asks for confirmation, then opens a new mail to the address. */
export function sendEmail(address: string) {
  confirm("发送邮件", address, () => void openLink(`mailto:${encode(address)}`));
}

/** Lets the user add the number to the phone's contacts. */
export function saveContact(contact: NewContact) {
  openNewContactForm(contact).catch(() => {});
}
