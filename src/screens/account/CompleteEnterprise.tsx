import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";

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
import { useDispatch, useSelector } from "@/store/hooks";
import { StartupMetrics } from "@/store/startupMetrics";
import type { Thunk } from "@/store/types";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { useForm } from "@/ui/kit/forms/useForm";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";

import { signOut } from "./signOut";

const inRange = (min: number, max: number, empty: string, outOfRange: string) => (text: string) =>
  !text ? empty : text.length < min || text.length > max ? outOfRange : "";

const names = { userName: "", fullName: "", shortName: "" };
const checks = {
  userName: inRange(2, 32, "请输入姓名", "姓名不能少于两个字"),
  fullName: inRange(4, 64, "请输入公司全称", "公司全称不能少于四个字"),
  shortName: inRange(1, 20, "请输入公司简称", "公司简称不能超过20字"),
};

const refusals: Record<string, string | undefined> = {
  duplicate_full_name: "公司名已存在，请更换其他名称",
  duplicate_short_name: "公司简称已存在，请更换其他名称",
};

/** For a user without a company: he creates one, or signs out. */
export default function CompleteEnterprise() {
  const dispatch = useDispatch();
  const hasEnterprise = useSelector(getEnterpriseIds).length > 0;
  const [hadEnterprise] = useState(hasEnterprise);
  const [processing, setProcessing] = useState(hadEnterprise);
  const form = useForm(names, checks, ["userName", "fullName", "shortName"]);

  useEffect(() => {
    if (!hadEnterprise) return;
    void dispatch(getEnterprisesByUserId());
    void dispatch(openWork()).then(() => setProcessing(false));
  }, [dispatch, hadEnterprise]);

  const save = useGuardedPress(() =>
    form.submit(async ({ userName, fullName, shortName }) => {
      const { error } = await dispatch(
        createEnterprise({ name: userName, full_name: fullName, short_name: shortName }),
      );
      if (error) return alert("公司信息完善失败", refusals[error.server_error_id ?? ""]);
      await dispatch(loadMe());
      await dispatch(openWork());
    }),
  );

  async function leave() {
    setProcessing(true);
    await dispatch(giveUp());
    setProcessing(false);
  }

  const isBusy = processing || form.isSending;
  return (
    <>
      <NetworkIndicator />
      {isBusy && hasEnterprise ? (
        <CenteredLoading />
      ) : (
        <Page
          title="完善团队信息"
          backText="取消"
          leaveQuestion={{
            title: "放弃本次编辑?",
            message: "必须加入团队后才能使用。您目前未加入任何一个团队，放弃编辑将会退出到登录页面。",
            onLeave: () => void leave(),
          }}
          right={<ClickableText text="保存" clickable={form.isReady} processing={isBusy} pressFunc={save} />}
        >
          <FormScrollView contentContainerStyle={styles.form}>
            <TextSetting
              label="姓名"
              placeholder="请填写姓名（必填）"
              maxLength={32}
              {...form.field("userName")}
            />
            <TextSetting
              label="公司全称"
              placeholder="请填写公司全称（必填）"
              maxLength={64}
              {...form.field("fullName")}
            />
            <TextSetting
              label="公司简称"
              placeholder="请填写公司简称（必填）"
              maxLength={20}
              {...form.field("shortName")}
            />
          </FormScrollView>
        </Page>
      )}
    </>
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
});
