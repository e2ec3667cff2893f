import type { ComponentProps } from "react";

import { TextSetting } from "@/ui/kit/forms/TextSetting";

type Field = Pick<ComponentProps<typeof TextSetting>, "id" | "value" | "errorText" | "onChange">;

const FULL_NAME_TAKEN = "公司名已存在，请更换其他名称";
const SHORT_NAME_TAKEN = "公司简称已存在，请更换其他名称";

/** Messages by error id, for when the service rejects the names of a new company. */
export const companyErrorTexts: Record<string, string | undefined> = {
  duplicate_full_name: FULL_NAME_TAKEN,
  duplicate_short_name: SHORT_NAME_TAKEN,
};

/** Returns checks that ignore surrounding spaces. The names of `ownCompanies`, the user's companies, are taken. */
export const makeCompanyNameChecks = (ownCompanies: { full_name: string; short_name: string }[] = []) => ({
  fullName: (text: string) => {
    const name = text.trim();
    if (!name) return "请输入公司全称";
    if (name.length < 4 || name.length > 64) return "公司全称不能少于四个字";
    return ownCompanies.some(({ full_name }) => full_name === name) ? FULL_NAME_TAKEN : "";
  },
  shortName: (text: string) => {
    const name = text.trim();
    if (!name) return "请输入公司简称";
    if (name.length > 20) return "公司简称不能超过20字";
    return ownCompanies.some(({ short_name }) => short_name === name) ? SHORT_NAME_TAKEN : "";
  },
});

/** The fields for the full and short name of a new company. Each prop is the form state of one field. */
export const CompanyNameFields = ({ fullName, shortName }: Record<"fullName" | "shortName", Field>) => (
  <>
    <TextSetting label="公司全称" placeholder="请填写公司全称（必填）" maxLength={64} {...fullName} />
    <TextSetting label="公司简称" placeholder="请填写公司简称（必填）" maxLength={20} {...shortName} />
  </>
);
