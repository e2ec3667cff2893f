import { alert } from "@/navigation/alert";
import { openNewContactForm, type NewContact } from "@/platform/contacts";
import { openLink } from "@/platform/links";

/** Percent-encodes what would end the address or add to it; "@" and "+" mean themselves. */
const encode = (value: string) => encodeURIComponent(value).replace(/%40|%2B/g, decodeURIComponent);

function confirm(title: string, message: string, action: () => void) {
  alert(title, message, [
    { text: "取消", style: "cancel" },
    { text: "确定", onPress: action },
  ]);
}

/** Asks first, then hands the number to the dialler. */
export function callPhone(number: string) {
  confirm("拨打电话", number, async () => {
    const opened = await openLink(`tel:${encode(number)}`);
    if (!opened) alert(`Can not handle tel:${number}`);
  });
}

/** Asks first, then opens a new mail to the address. */
export function sendEmail(address: string) {
  confirm("发送邮件", address, () => void openLink(`mailto:${encode(address)}`));
}

/** Lets the user add the number to the phone's contacts. */
export function saveContact(contact: NewContact) {
  openNewContactForm(contact).catch(() => {});
}
