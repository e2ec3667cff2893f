import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { getEnterpriseAdmins, loadEnterpriseSummary } from "@/actions/organisation/enterprises";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { leave } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { getAdminIds, getCurrentEnterprise, getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { Agreement } from "../Agreement";
import { AgreementLink } from "../AgreementLink";
import { StepLayout } from "./StepLayout";
import { useDebouncedPress } from "./useDebouncedPress";

interface Props {
  componentId: string;
  agreed: boolean;
  setAgreed: (agreed: boolean) => void;
  onNext: () => void;
}

export function NoticeStep({ componentId, agreed, setAgreed, onNext }: Props) {
  const dispatch = useDispatch();
  const enterprise = useSelector(getCurrentEnterprise);
  const [isChecking, setIsChecking] = useState(false);

  const toggle = useDebouncedPress(() => setAgreed(!agreed));
  const closePage = useDebouncedPress(() => leave(componentId));
  const handleNext = useDebouncedPress(async () => {
    if (!agreed) return alert("请勾选同意“注销协议”");
    setIsChecking(true);
    const adminStatus = await dispatch(getAdminStatus());
    setIsChecking(false);
    if (adminStatus === "none") return onNext();
    if (adminStatus === "unknown") return alert("系统繁忙，请稍后再试");
    const message =
      "你是当前企业唯一系统管理员，请确认已经将企业管理员权限移交给其他人员，移交后即可完成注销。";
    alert("", message, [{ text: "知道了" }]);
  });

  return (
    <StepLayout
      title="注销前，请确认以下事项："
      buttons={
        <>
          <Agreement isChecked={agreed} onToggle={toggle} size={13}>
            <AgreementLink page="注销协议" />
          </Agreement>
          <OutlineButton text="暂不注销" onPress={closePage} />
          <PrimaryButton text="确认注销" processing={isChecking} onPress={handleNext} />
        </>
      }
    >
      <View style={styles.card}>
        {enterprise && (
          <>
            <Item text="如果你是当前企业的唯一管理员，请确认你已经将企业管理员的权限移交给其他人员。" />
            <Item
              text={`你在“${enterprise.full_name}”下的账号所拥有的目标、任务、模板都已转移给公司其他人员。`}
            />
          </>
        )}
      </View>
    </StepLayout>
  );
}

const Item = ({ text }: { text: string }) => (
  <View style={styles.item}>
    <IconFont name="dian" size={14} color={Colors.textWeak} style={styles.dot} />
    <Text style={styles.text}>{text}</Text>
  </View>
);

/** Returns "sole" if the user is the only administrator of a company that has other employees, and "none" if not. */
const getAdminStatus = (): Thunk<Promise<"none" | "sole" | "unknown">> => async (dispatch, getState) => {
  let adminIds = getAdminIds(getState());
  if (!adminIds?.length) {
    const { data, error } = await dispatch(getEnterpriseAdmins());
    if (error) return "unknown";
    adminIds = data.map(({ user_id }) => user_id);
  }
  if (adminIds.length !== 1 || adminIds[0] !== getCurrentUserId(getState())) return "none";
  const { data, error } = await dispatch(loadEnterpriseSummary(getCurrentEnterpriseId(getState())));
  if (error) return "unknown";
  return data.staff_count === 1 ? "none" : "sole";
};

const styles = StyleSheet.create({
  card: { padding: 16, gap: 12, borderRadius: 12, backgroundColor: Colors.panel },
  item: { flexDirection: "row", gap: 4 },
  dot: { lineHeight: 22 },
  text: { ...Type.body, flex: 1, lineHeight: 22 },
});
