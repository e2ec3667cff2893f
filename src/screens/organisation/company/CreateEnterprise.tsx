import { useRef } from "react";
import { type ScrollViewInstance, StyleSheet } from "react-native";

import { createEnterprise, getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import type { EnterpriseBody } from "@/client/routes/organisation";
import type { Area } from "@/common/areas";
import { isPermanentError, type Result } from "@/common/result";
import { isValidDomain, isValidPhone } from "@/common/validators";
import { Colors } from "@/constants/theme";
import { askFor, type Answer } from "@/navigation/askFor";
import { showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import type { Id } from "@/records/common";
import type { EnterpriseInfo, Image, Industry } from "@/records/organisation";
import { getMyEnterprises } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentStaff } from "@/store/staffs/selectors";
import type { Thunk } from "@/store/types";
import { CompanyNameFields, companyErrorTexts, makeCompanyNameChecks } from "@/ui/company/CompanyNameFields";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { useForm } from "@/ui/kit/forms/useForm";
import { Page } from "@/ui/kit/pages/Page";
import { askPicture } from "@/ui/media/askPicture";

import { AreaPicker } from "./AreaPicker";

interface Values {
  fullName: string;
  shortName: string;
  phone: string;
  domain: string;
  logo: Partial<Image>;
  industry: Industry | null;
  area: Area[];
  address: string;
}

const empty: Values = {
  fullName: "",
  shortName: "",
  phone: "",
  domain: "",
  // The logo that the service gives to a company without its own.
  logo: { small: "images/formal/default/enterprise/small.png" },
  industry: null,
  area: [],
  address: "",
};

const getChecks = (myCompanies: EnterpriseInfo[]) => ({
  ...makeCompanyNameChecks(myCompanies),
  phone: (text: string) => (!text || isValidPhone(text) ? "" : "请输入正确联系方式"),
  domain: (text: string) => (!text || isValidDomain(text) ? "" : "请输入正确域名"),
});
const requiredFields: (keyof Values)[] = ["fullName", "shortName", "phone", "domain"];

const toBody = (values: Values): Omit<EnterpriseBody, "name" | "nickname"> => ({
  full_name: values.fullName.trim(),
  short_name: values.shortName.trim(),
  phone: values.phone || null,
  domain: values.domain || null,
  logo_id: values.logo.id,
  industry_code: values.industry?.code,
  area_code: values.area.at(-1)?.code ?? "",
  address: values.address || null,
});

/** Creates a company, and passes its id to the opener. */
export default function CreateEnterprise({ answer }: ScreenProps<{ answer: Answer<Id> }>) {
  const dispatch = useDispatch();
  const scrollView = useRef<ScrollViewInstance>(null);
  const form = useForm(empty, getChecks(useSelector(getMyEnterprises)), requiredFields, scrollView);
  const { logo, industry, area } = form.values;

  const chooseLogo = useGuardedPress(async () => {
    const picture = await dispatch(askPicture());
    if (picture) form.change("logo", picture);
  });
  const chooseIndustry = useGuardedPress(async () => {
    const chosen = await askFor("Industry", {});
    if (chosen) form.change("industry", chosen);
  });
  const save = useGuardedPress(() =>
    form.submit(async (values) => {
      const { data, error } = await dispatch(createCompany(toBody(values)));
      if (error)
        return showOperateResult(false, companyErrorTexts[error.server_error_id ?? ""] ?? "公司创建失败");
      void showOperateResult(true, "公司创建成功");
      await answer.submit(data.id);
    }),
  );

  return (
    <Page
      title="创建公司"
      backText="取消"
      leaveQuestion={form.leaveQuestion}
      right={
        <ClickableText
          text="保存"
          // Always clickable, because a press shows what is missing.
          clickable
          extraTextStyle={!form.isReady && styles.notReady}
          processing={form.isSending}
          pressFunc={save}
        />
      }
    >
      <FormScrollView ref={scrollView} bounces={false} contentContainerStyle={styles.form}>
        <CompanyNameFields fullName={form.field("fullName")} shortName={form.field("shortName")} />
        <TextSetting
          label="联系电话"
          optional
          placeholder="请填写联系电话"
          maxLength={32}
          {...form.field("phone")}
        />
        <TextSetting
          label="公司域名"
          optional
          placeholder="请填写公司域名"
          maxLength={32}
          keyboardType="url"
          {...form.field("domain")}
        />
        <OptionSetting label="公司图标" optional optionTypes="image" value={logo} optionAction={chooseLogo} />
        <OptionSetting
          label="所属行业"
          optional
          value={{ value: industry?.name }}
          placeholder="请选择公司所属行业"
          optionAction={chooseIndustry}
        />
        <AreaPicker value={area} onChange={(chosen) => form.change("area", chosen)} />
        <TextSetting label="详细地址" optional placeholder="请填写公司详细地址" {...form.field("address")} />
      </FormScrollView>
    </Page>
  );
}

/** Creates a company. The user gets the same name there as in the current company. */
const createCompany =
  (body: Omit<EnterpriseBody, "name" | "nickname">): Thunk<Promise<Result<EnterpriseInfo>>> =>
  async (dispatch, getState) => {
    const staff = getCurrentStaff(getState());
    if (!staff) return { error: new Error("The user's own record is not loaded.") };
    const { name, nickname } = staff;
    const result = await dispatch(createEnterprise({ ...body, name, nickname }));
    const isNameTaken = result.error?.server_error_id === "duplicate_full_name";
    if (result.data?.id || (result.error && isPermanentError(result.error) && !isNameTaken)) return result;
    // The service may have created the company although the response was lost, perhaps on an earlier attempt. The form
    // accepts no name that one of the user's companies already has, so a company with this name is the new one.
    const { data: companies } = await dispatch(getEnterprisesByUserId());
    const createdCompany = companies?.find(({ full_name }) => full_name === body.full_name);
    if (createdCompany) return { data: createdCompany };
    return result.error ? result : { error: new Error("The service returned no company.") };
  };

const styles = StyleSheet.create({
  form: { paddingTop: 8, paddingBottom: 32 },
  notReady: { color: Colors.inactive },
});
