// Lengths count UTF-16 units: a Chinese character is one. Nothing is trimmed.

const phone = /^(\d{3,4}-)?\d+$/;
const emailPart = "[^ ,@]+";
const email = new RegExp(`^${emailPart}@${emailPart}$`);
const domain =
  /^(https?:\/\/)?(www\.)?[A-Za-z0-9][A-Za-z0-9-]{0,62}(\.[A-Za-z0-9][A-Za-z0-9-]{0,62})+(:\d+)*(\/\w+\.\w+)*$/;

const hasLength = (text: string, min: number, max: number) => text.length >= min && text.length <= max;

/** An absent number is valid, an empty one is not. */
export const isValidPhone = (text?: string | null) => text == null || (text.length <= 16 && phone.test(text));

export const isValidLandline = (text?: string | null) => text != null && phone.test(text);

export const isValidPassword = (text: string) =>
  hasLength(text, 8, 20) && /[A-Za-z]/.test(text) && /[0-9]/.test(text);

export const isValidVerifyCode = (text: string) => /^[0-9]{6}$/.test(text);

export const isValidStaffName = (text: string) => hasLength(text, 2, 32);
export const isValidNickname = isValidStaffName;
export const isValidDuty = isValidStaffName;

export const isValidDomain = (text: string) => hasLength(text, 3, 255) && domain.test(text);

export const isValidEmail = (text: string) => email.test(text);

/**
 * Returns the digits of a mobile number, or of its beginning, in any notation: "+86 138 0013 8000", "138-0013-8000".
 * Other texts are returned as they are.
 */
export function normalizeMobileNumber(text: string) {
  const digits = text
    .normalize("NFKC")
    .replace(/[\s\p{Cf}-]/gu, "")
    .replace(/^\+?86(?=1)/, "");
  return /^1\d{0,10}$/.test(digits) ? digits : text;
}
