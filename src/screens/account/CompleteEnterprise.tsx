import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { StyleSheet } from "react-native";

import {
  checkoutEnterprise,
  createEnterprise,
  getEnterprisesByUserId,
} from "@/actions/organisation/enterprises";
import { openMainTabs } from "@/actions/session/openMainTabs";
import { getInviteList, loadMe } from "@/actions/session/signIn";
import { hasFinalResult, type Result } from "@/common/result";
import { alert } from "@/navigation/alert";
import { isInviteOpen, showInvite } from "@/navigation/helpers";
import { watchTree } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { NetworkIndicator } from "@/realtime/NetworkIndicator";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { StartupMetrics } from "@/store/startupMetrics";
import type { Thunk } from "@/store/types";
import { getFirstInvite } from "@/store/users/selectors";
import { CompanyNameFields, companyErrorTexts, makeCompanyNameChecks } from "@/ui/company/CompanyNameFields";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { useForm } from "@/ui/kit/forms/useForm";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { useLoader } from "@/ui/kit/pages/useLoader";
import { useReconnected } from "@/ui/kit/pages/useReconnected";

import { signOut } from "./signOut";

const names = { userName: "", fullName: "", shortName: "" };
const checks = {
  ...makeCompanyNameChecks(),
  userName: (text: string) => {
    const { length } = text.trim();
    return !length ? "请输入姓名" : length < 2 || length > 32 ? "姓名不能少于两个字" : "";
  },
};

/** Shown to users without a company, who can create one, accept an invitation to one, or sign out. */
export default function CompleteEnterprise() {
  const dispatch = useDispatch();
  const hasEnterprise = useSelector(
    (state) => !!getCurrentEnterpriseId(state) || !!getEnterpriseIds(state).length,
  );
  const hasInvite = useSelector(getFirstInvite) !== null;
  const isInviteShown = useSyncExternalStore(watchTree, isInviteOpen, isInviteOpen);
  const [isLeaving, setIsLeaving] = useState(false);
  const form = useForm(names, checks, ["userName", "fullName", "shortName"]);
  /** Whether a company may exist although its creation failed: the companies could not be reloaded to find out. */
  const companyMayExist = useRef(false);

  // The company may have been created here, joined by an invitation, or joined on another device.
  const canEnter = hasEnterprise && !hasInvite && !isInviteShown && !form.isSending && !isLeaving;
  const load = useLoad(() => dispatch(enterCompany()));
  const { loader } = load;
  useEffect(() => {
    if (canEnter) loader.start();
  }, [canEnter, loader]);

  const companies = useLoader(async () => hasFinalResult(await dispatch(getEnterprisesByUserId())));
  useEffect(() => {
    if (!isInviteShown) companies.start();
  }, [isInviteShown, companies]);
  // An invitation whose answer could not be sent is shown again after the next reconnection, not at once.
  const invites = useLoader(() => dispatch(showOpenInvites()));
  useEffect(() => invites.start(), [invites]);
  useReconnected(() => {
    companies.start();
    invites.start();
  });

  const save = useGuardedPress(() =>
    form.submit(async ({ userName, fullName, shortName }) => {
      if (companyMayExist.current) {
        const { data, error } = await dispatch(getEnterprisesByUserId());
        if (error) return alert("公司信息完善失败");
        companyMayExist.current = false;
        if (data.length) return;
      }
      const { error } = await dispatch(
        createEnterprise({
          name: userName.trim(),
          full_name: fullName.trim(),
          short_name: shortName.trim(),
        }),
      );
      if (!error) return void (await dispatch(loadMe()));
      // The user has signed out in the meantime.
      if (error.isOutdated) return;
      const reloaded = await dispatch(getEnterprisesByUserId());
      companyMayExist.current = !!reloaded.error;
      if (!reloaded.data?.length) alert("公司信息完善失败", companyErrorTexts[error.server_error_id ?? ""]);
    }),
  );

  async function leave() {
    setIsLeaving(true);
    await dispatch(enterCompanyOrSignOut());
    setIsLeaving(false);
  }

  const isBusy = isLeaving || form.isSending;
  return (
    <>
      <NetworkIndicator />
      {hasEnterprise && (isBusy || load.status !== "failed") ? (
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
          right={
            !hasEnterprise && (
              <ClickableText text="保存" clickable={form.isReady} processing={isBusy} pressFunc={save} />
            )
          }
        >
          {hasEnterprise ? (
            <LoadFailed onRetry={load.retry} />
          ) : (
            <FormScrollView contentContainerStyle={styles.form}>
              <TextSetting
                label="姓名"
                placeholder="请填写姓名（必填）"
                maxLength={32}
                {...form.field("userName")}
              />
              <CompanyNameFields fullName={form.field("fullName")} shortName={form.field("shortName")} />
            </FormScrollView>
          )}
        </Page>
      )}
    </>
  );
}

/** Opens the tabs in the current company, or in the user's oldest company when none is current. */
const enterCompany = (): Thunk<Promise<Result<unknown>>> => async (dispatch, getState) => {
  const [oldest] = getEnterpriseIds(getState());
  if (!getCurrentEnterpriseId(getState()) && oldest) {
    const { error } = await dispatch(checkoutEnterprise(oldest));
    if (error) return { error };
  }
  StartupMetrics.remove(["start:overall"]);
  await dispatch(openMainTabs());
  return { data: true };
};

/** Loads the invitations and shows them, including those that were still open when the app was last closed. */
const showOpenInvites = (): Thunk<Promise<boolean>> => async (dispatch, getState) => {
  const result = await dispatch(getInviteList());
  if (getFirstInvite(getState())) await showInvite();
  return hasFinalResult(result);
};

const enterCompanyOrSignOut = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  // The user may have entered a company while the question was open.
  if (getCurrentEnterpriseId(getState())) return;
  const hasEnterprise = getEnterpriseIds(getState()).length > 0;
  if (!hasEnterprise || (await dispatch(enterCompany())).error) await dispatch(signOut());
};

const styles = StyleSheet.create({
  form: { paddingVertical: 8 },
});
