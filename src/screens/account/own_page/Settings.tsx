import { useState } from "react";
import { Image, ScrollView, StyleSheet } from "react-native";

import { deleteFileCache, deleteImageCache } from "@/actions/messaging/files/cache";
import { isSwitchingEnterprise } from "@/actions/organisation/enterprises";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { clearStoreCache, getPing } from "@/actions/session/general";
import { loadMe } from "@/actions/session/signIn";
import { loadPerformanceTodoCount } from "@/actions/work/performances";
import type { Result } from "@/common/result";
import { Colors, ElementColors } from "@/constants/theme";
import { goToAssignScreen, showOperateResult } from "@/navigation/helpers";
import { FileLogger } from "@/platform/fileLog";
import { getCurrentEnterprise } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import { Page } from "@/ui/kit/pages/Page";

import logo from "@assets/pictures/logo_square.png";

import { signOut } from "../signOut";
import { MenuRow } from "./MenuRow";

export default function Settings() {
  const dispatch = useDispatch();
  const company = useLastKnownName(useSelector(getCurrentEnterprise)?.full_name);
  const [leaving, setLeaving] = useState(false);

  async function leave() {
    setLeaving(true);
    await dispatch(signOut());
    setLeaving(false);
  }

  return (
    <Page title="设置">
      <ScrollView contentContainerStyle={styles.page}>
        <MenuRow
          picture={<Image source={logo} style={styles.logo} />}
          title="关于Wendro"
          onPress={() => goToAssignScreen("AboutQEL")}
        />
        <MenuRow
          picture={<IconBadge iconName="clear" extraStyle={styles.clear} />}
          title="清理缓存"
          chevron={false}
          onPress={() => void dispatch(clearCache())}
        />
        {company && (
          <MenuRow
            picture={<IconBadge iconName="cancel" extraStyle={styles.cancel} />}
            title="账号注销"
            note={`永久注销你在“${company}”的账号，注销成功后该账号将无法使用，账号下的所有数据将被删除。`}
            onPress={() => goToAssignScreen("UserCancel")}
          />
        )}
        <OutlineButton
          text="退出登录"
          color={Colors.danger}
          processing={leaving}
          onPress={() => void leave()}
          style={styles.signOut}
        />
      </ScrollView>
    </Page>
  );
}

/** Keeps the last company name, because there is no current company for a moment while the store is reloaded. */
function useLastKnownName(name: string | undefined) {
  const [last, setLast] = useState(name);
  if (name && name !== last) setLast(name);
  return last;
}

/** Fails during a switch of the company, which `loadMe` would cancel. The retry comes after the switch. */
const reloadMe = (): Thunk<Promise<Result<true>>> => async (dispatch) =>
  isSwitchingEnterprise() ? { error: new Error("The company is being switched.") } : dispatch(loadMe());

const clearCache = (): Thunk<Promise<void>> => async (dispatch) => {
  try {
    // Without a connection, the cleared data could not be loaded again.
    const { error } = await dispatch(getPing());
    if (error) throw error;
    await Promise.all([deleteFileCache(), deleteImageCache()]);
  } catch (error) {
    FileLogger.error("Could not clear the cache: ", error);
    await showOperateResult(false, "请稍后重试");
    return;
  }
  dispatch(clearStoreCache());
  // Without this data, no task could be created until the next start.
  void dispatch(retryUntilDone(reloadMe())).then(() => dispatch(loadPerformanceTodoCount()));
  await showOperateResult(true, "清理缓存成功");
};

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingTop: 8, paddingLeft: 4 },
  logo: { width: 24, height: 24, borderRadius: 8 },
  clear: { backgroundColor: Colors.warning },
  cancel: { backgroundColor: ElementColors.removal },
  signOut: { marginTop: "auto", marginLeft: 12, marginRight: 16, marginBottom: 24 },
});
