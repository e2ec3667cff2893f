import { ScrollView, StyleSheet } from "react-native";

import { modifyEnterprise } from "@/actions/organisation/enterprises";
import type { EnterpriseBody } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { leave, type ScreenProps } from "@/navigation/nav";
import type { EnterpriseInfo } from "@/records/organisation";
import { getCurrentEnterprise } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";
import { ItemType } from "@/ui/kit/rows/SettingListItem";
import { askPicture } from "@/ui/media/askPicture";

import { ContactAdminTip } from "../ContactAdminTip";
import { ValueRow } from "../ValueRow";
import { AreaPicker } from "./AreaPicker";
import { CompanyLogo } from "./CompanyLogo";
import { useAreaPath } from "./useAreaPath";

/** Changes the current company, one value at a time. */
export default function ModifyEnterprise({ componentId }: ScreenProps) {
  const company = useSelector(getCurrentEnterprise);
  // The user can lose the administrator role while the screen is open.
  const isAdmin = useSelector(isCurrentUserAdmin);
  return (
    <Page title="修改公司信息">
      {!isAdmin && <ContactAdminTip tipText="需要修改公司资料，请联系" tipStyle={styles.tip} />}
      {company && isAdmin && <Fields company={company} close={() => leave(componentId)} />}
    </Page>
  );
}

interface TextRow {
  label: string;
  /** The title of the editor, if it differs from the label. */
  title?: string;
  key: "full_name" | "short_name" | "address" | "phone" | "domain";
  maxLength?: number;
  check?: (text: string) => string;
}

const names: TextRow[] = [
  { label: "公司全称", key: "full_name" },
  { label: "公司简称", key: "short_name", maxLength: 20, check: (text) => (text ? "" : "请填写公司简称") },
];
const contacts: TextRow[] = [
  { label: "详细地址", title: "公司详细地址", key: "address" },
  { label: "联系电话", key: "phone" },
  { label: "公司域名", key: "domain" },
];

function Fields({ company, close }: { company: EnterpriseInfo; close: () => void }) {
  const dispatch = useDispatch();
  const area = useAreaPath(company);
  /** Shows the result, even if the user has left the screen in the meantime. */
  const change = async (changes: Partial<EnterpriseBody>, successText = "公司修改成功") => {
    const { error } = await dispatch(modifyEnterprise(changes, "single"));
    if (!error) alert(successText);
    else if (!error.isOutdated) alert("公司修改失败");
    return !error;
  };

  const edit = useGuardedPress(({ label, title = label, key, ...rules }: TextRow) => {
    const value = company[key] ?? undefined;
    return askFor("EditItemScreen", { title, value, ...rules }, (text) => change({ [key]: text }));
  });
  const changeLogo = useGuardedPress(async () => {
    const logo = await dispatch(askPicture());
    if (logo && (await change({ logo_id: logo.id }))) close();
  });
  const changeIndustry = useGuardedPress(async () => {
    if (await askFor("Industry", {}, ({ code }) => change({ industry_code: code }))) close();
  });

  const renderTextRow = (row: TextRow) => (
    <ValueRow key={row.key} label={row.label} itemValue={company[row.key]} itemAction={() => edit(row)} />
  );
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <ValueRow
        label="公司logo"
        itemType={ItemType.Element}
        itemValue={<CompanyLogo company={company} size={28} />}
        itemAction={changeLogo}
      />
      {names.map(renderTextRow)}
      <AreaPicker
        singleCol
        value={area}
        onChange={(chosen) => void change({ area_code: chosen.at(-1)!.code }, "公司地址修改成功")}
      />
      {contacts.map(renderTextRow)}
      <ValueRow label="所属行业" itemValue={company.industry_name} itemAction={changeIndustry} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: 8, paddingLeft: 16, paddingBottom: 32 },
  tip: { paddingVertical: 24 },
});
