import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadEnterprise } from "@/actions/organisation/enterprises";
import { getInviteLink, getNewInviteLink } from "@/actions/organisation/invites";
import { formatTime } from "@/common/dates";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { InviteLink } from "@/records/organisation";
import { getCurrentEnterprise, getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getConfig } from "@/store/general/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentStaff } from "@/store/staffs/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { copyAndShowResult } from "@/ui/kit/dialogs/copyAndShowResult";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loaded } from "@/ui/kit/pages/Loaded";

interface Props {
  link: InviteLink | undefined;
  setLink: (link: InviteLink | undefined) => void;
}

/** Shows a text with the company's invitation link, to be copied and sent in another app. */
export function InviteByLink({ link, setLink }: Props) {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  useEffect(() => void dispatch(loadEnterprise()), [dispatch]);
  const load = async () => {
    const result = await dispatch(getInviteLink(enterpriseId));
    if (result.data) setLink(result.data);
    return result;
  };
  return (
    <Loaded value={link} load={load} emptyText="邀请链接">
      {(link) => <LinkCard link={link} setLink={setLink} />}
    </Loaded>
  );
}

function LinkCard({ link, setLink }: Props & { link: InviteLink }) {
  const dispatch = useDispatch();
  const company = useSelector(getCurrentEnterprise);
  const name = useSelector(getCurrentStaff)?.name ?? "";
  const address = (useSelector(getConfig).SiteURL ?? "") + link.code;
  const text = `${name}  邀请您加入 ${company?.full_name ?? ""}，我们都在用Wendro，点击链接立即加入，开启轻松高效工作新模式。`;

  const [isRenewing, setRenewing] = useState(false);
  const copy = () => copyAndShowResult(`${text} \n\n${address}`, "已复制", "请稍后重试");
  const renew = async () => {
    setRenewing(true);
    const { data, error } = await dispatch(getNewInviteLink(company?.id ?? "", link.id));
    setRenewing(false);
    if (error) void showOperateResult(false, "请稍后重试");
    // After a failure, the link is loaded again. A colleague may have renewed it in the meantime, and the one shown is
    // invalid then.
    setLink(data);
  };
  const askToRenew = useGuardedPress(() =>
    alert("提示", "刷新后，之前的邀请链接将失效，是否确定刷新？", [
      { text: "取消", style: "cancel" },
      { text: "确定", onPress: () => void renew() },
    ]),
  );
  return (
    <View style={styles.page}>
      <View style={styles.card}>
        <Text style={styles.text}>{text}</Text>
        <Text style={styles.link}>{address}</Text>
      </View>
      <View style={styles.expiry}>
        <Text style={styles.note}>失效时间：{formatTime(link.expired_at, "YYYY-MM-DD HH:mm")}</Text>
        <Text accessibilityRole="button" style={styles.renew} onPress={askToRenew}>
          <IconFont name="refresh" size={14} color={Colors.primary} /> 刷新
        </Text>
      </View>
      <PrimaryButton text="复制" processing={isRenewing} onPress={copy} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16 },
  card: { padding: 16, gap: 8, borderRadius: 12, backgroundColor: Colors.panel },
  text: { ...Type.body, lineHeight: 24 },
  link: { ...Type.body, lineHeight: 22, color: Colors.link },
  expiry: {
    marginTop: 12,
    marginBottom: 24,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "space-between",
  },
  note: Type.note,
  renew: { fontSize: 14, lineHeight: 32, color: Colors.primary },
});
