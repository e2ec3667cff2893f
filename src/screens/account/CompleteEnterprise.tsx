import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { useDispatch, useSelector } from "react-redux";

import {
  checkoutEnterprise,
  createEnterprise,
  getEnterprisesByUserId,
} from "@/actions/messaging/enterprises";
import { openTabs } from "@/actions/session/openTabs";
import { loadMe } from "@/actions/session/signIn";
import { alert } from "@/navigation/alert";
import { FormScrollView } from "@/platform/formScrollView";
import { NetworkIndicator } from "@/realtime/NetworkIndicator";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { StartupMetrics } from "@/store/startupMetrics";
import type { Dispatch, Thunk } from "@/store/types";
import { AppStatusBar } from "@/ui/kit/AppStatusBar";
import { BackButton } from "@/ui/kit/BackButton";
import { ClickableText } from "@/ui/kit/ClickableText";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { CenteredLoading, Loading } from "@/ui/kit/Loading";
import { ScreenContainer } from "@/ui/kit/ScreenContainer";
import { TitleBar } from "@/ui/kit/TitleBar";
import { useGuardedPress } from "@/ui/kit/useGuardedPress";

import { signOut } from "./signOut";

type FieldId = "userName" | "fullName" | "shortName";

const fields: {
  id: FieldId;
  label: string;
  placeholder: string;
  minLength: number;
  maxLength: number;
  empty: string;
  outOfRange: string;
}[] = [
  {
    id: "userName",
    label: "姓名",
    placeholder: "请填写姓名（必填）",
    minLength: 2,
    maxLength: 32,
    empty: "请输入姓名",
    outOfRange: "姓名不能少于两个字",
  },
  {
    id: "fullName",
    label: "公司全称",
    placeholder: "请填写公司全称（必填）",
    minLength: 4,
    maxLength: 64,
    empty: "请输入公司全称",
    outOfRange: "公司全称不能少于四个字",
  },
  {
    id: "shortName",
    label: "公司简称",
    placeholder: "请填写公司简称（必填）",
    minLength: 1,
    maxLength: 20,
    empty: "请输入公司简称",
    outOfRange: "公司简称不能超过20字",
  },
];

const isInRange = (text: string, { minLength, maxLength }: (typeof fields)[number]) =>
  text.length >= minLength && text.length <= maxLength;

const refusals: Record<string, string | undefined> = {
  duplicate_full_name: "公司名已存在，请更换其他名称",
  duplicate_short_name: "公司简称已存在，请更换其他名称",
};

/** For a user without a company: he creates one, or signs out. */
export default function CompleteEnterprise() {
  const dispatch = useDispatch<Dispatch>();
  const hasEnterprise = useSelector(getEnterpriseIds).length > 0;
  const [hadEnterprise] = useState(hasEnterprise);
  const [processing, setProcessing] = useState(hadEnterprise);
  const [texts, setTexts] = useState({ userName: "", fullName: "", shortName: "" });
  const [edited, setEdited] = useState<Partial<Record<FieldId, true>>>({});
  const canSave = fields.every((field) => isInRange(texts[field.id], field));

  useEffect(() => {
    if (!hadEnterprise) return;
    void dispatch(getEnterprisesByUserId());
    void dispatch(openWork()).then(() => setProcessing(false));
  }, [dispatch, hadEnterprise]);

  const change = (id: string, text: string) => {
    setTexts({ ...texts, [id]: text });
    setEdited({ ...edited, [id]: true });
  };

  const save = useGuardedPress(async () => {
    setProcessing(true);
    const { userName, fullName, shortName } = texts;
    const { error } = await dispatch(
      createEnterprise({ name: userName, full_name: fullName, short_name: shortName }),
    );
    if (error) {
      alert("公司信息完善失败", refusals[error.server_error_id ?? ""]);
    } else {
      await dispatch(loadMe());
      await dispatch(openWork());
    }
    setProcessing(false);
  });

  async function leave() {
    setProcessing(true);
    await dispatch(giveUp());
    setProcessing(false);
  }
  const askToGiveUp = () =>
    alert("放弃本次编辑?", "必须加入团队后才能使用。您目前未加入任何一个团队，放弃编辑将会退出到登录页面。", [
      { text: "放弃", style: "destructive", onPress: () => void leave() },
      { text: "继续编辑" },
    ]);

  return (
    <ScreenContainer>
      <NetworkIndicator />
      <AppStatusBar />
      {processing && hasEnterprise ? (
        <CenteredLoading />
      ) : (
        <>
          <TitleBar
            title="完善团队信息"
            leftButtons={<BackButton needIcon={false} backText="取消" backAction={askToGiveUp} />}
            rightButtons={
              processing ? (
                <Loading size="small" styleOfContainer={styles.processing} />
              ) : (
                <ClickableText text="保存" clickable={canSave} pressFunc={save} />
              )
            }
          />
          <FormScrollView contentContainerStyle={styles.form}>
            {fields.map((field) => {
              const { id, label, placeholder, maxLength, empty, outOfRange } = field;
              const problem = !texts[id] ? empty : isInRange(texts[id], field) ? undefined : outOfRange;
              return (
                <TextSetting
                  key={id}
                  id={id}
                  label={label}
                  placeholder={placeholder}
                  maxLength={maxLength}
                  value={texts[id]}
                  errorText={edited[id] && problem}
                  onChange={change}
                />
              );
            })}
          </FormScrollView>
        </>
      )}
    </ScreenContainer>
  );
}

/** Into the company that the user is in, else into the oldest of his. */
const openWork = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const [oldest] = getEnterpriseIds(getState());
  if (!getCurrentEnterpriseId(getState()) && oldest) {
    const { error } = await dispatch(checkoutEnterprise(oldest));
    if (error) return alert("系统异常, 请稍候重试");
  }
  StartupMetrics.remove(["start:overall"]);
  await dispatch(openTabs());
};

const giveUp = (): Thunk<Promise<void>> => (dispatch, getState) => {
  // A company may have appeared while the form was open.
  const hasEnterprise = getEnterpriseIds(getState()).length > 0;
  return dispatch(hasEnterprise ? openWork() : signOut());
};

const styles = StyleSheet.create({
  form: { paddingVertical: 8 },
  processing: { alignItems: "flex-end" },
});
