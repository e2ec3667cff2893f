import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { getFullNameOfStaff } from "@/domain/staffNames";
import { useScreenSize } from "@/navigation/column";
import { showModal } from "@/navigation/helpers";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { StaffView } from "@/records/organisation";
import { getCurrentEnterprise } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentStaff } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import type { GlyphName } from "@/ui/kit/icons/IconFont";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffRoleTags } from "@/ui/kit/people/StaffRoleTags";

import picture from "@assets/pictures/personal_information.png";

import { MenuRow } from "./MenuRow";

interface Row {
  title: string;
  glyph: GlyphName;
  color: string;
  open: () => void;
  isCompany?: true;
}

const groups: Row[][] = [
  [
    {
      title: "我的公司",
      glyph: "company",
      color: ElementColors.company,
      open: () => showModal("MyEnterprises"),
      isCompany: true,
    },
  ],
  [
    { title: "团队", glyph: "department", color: Colors.success, open: () => showModal("Enterprise") },
    {
      title: "邀请团队成员",
      glyph: "add_colleagues",
      color: Colors.warning,
      open: () => showModal("InviteMember"),
    },
  ],
  [
    {
      title: "反馈问题与建议",
      glyph: "problem",
      color: ElementColors.feedback,
      open: () => showModal("ProblemFeedback", { title: "反馈问题建议" }),
    },
    { title: "设置", glyph: "set_up", color: ElementColors.settings, open: () => showModal("Settings") },
  ],
];

/** The user's own page in the current company. */
export default function PersonalInformation() {
  const dispatch = useDispatch();
  const staff = useSelector(getCurrentStaff);
  const company = useSelector(getCurrentEnterprise);
  const { width } = useScreenSize();
  const { left, right } = useSafeAreaInsets();
  const userId = useSelector(getCurrentUserId);
  // The staff record is loaded with the company. When that has failed, it is loaded here.
  useLoadMissing(!staff, () => dispatch(loadStaffViewsIfNeed([userId])), company?.id);

  return (
    <ScreenContainer backgroundColor={PANEL} edges={[]}>
      <ScrollView bounces={false}>
        <CachedImage
          source={picture}
          contentFit="cover"
          // In wide windows, a picture in full proportion would leave no room for the rows.
          style={{ width, height: (Math.min(width, 480) * 127) / 375 }}
        />
        <View style={[styles.panel, { paddingLeft: left, paddingRight: right }]}>
          {/* The rows are shown without the record too, because they lead to the settings and the sign-out. */}
          {staff ? <Head staff={staff} /> : <View style={styles.noHead} />}
          <View style={styles.groups}>
            {groups.map((rows) => (
              <View key={rows[0]!.title} style={styles.card}>
                {rows.map(({ title, glyph, color, open, isCompany }, i) => (
                  <MenuRow
                    key={title}
                    picture={<IconBadge iconName={glyph} extraStyle={{ backgroundColor: color }} />}
                    title={title}
                    value={isCompany && company?.short_name}
                    divider={i < rows.length - 1}
                    onPress={open}
                  />
                ))}
              </View>
            ))}
          </View>
        </View>
      </ScrollView>
    </ScreenContainer>
  );
}

function Head({ staff }: { staff: StaffView }) {
  return (
    <View style={styles.head}>
      <View style={styles.ring}>
        <StaffIcon size={73} avatar={staff.avatar} />
      </View>
      <View style={styles.names}>
        <Text numberOfLines={1} style={styles.name}>
          {getFullNameOfStaff(staff)}
        </Text>
        <StaffRoleTags wraps userId={staff.user_id} containerStyle={styles.tags} />
      </View>
      <OutlineButton
        small
        icon="manual_add"
        text="编辑资料"
        onPress={() => showModal("EditProfile", { userId: staff.user_id })}
      />
    </View>
  );
}

const PANEL = Colors.panel;

const styles = StyleSheet.create({
  panel: {
    marginTop: -16,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: PANEL,
  },
  head: { paddingHorizontal: 16, flexDirection: "row", alignItems: "center" },
  noHead: { height: 57 },
  ring: { marginTop: -24, padding: 4, borderRadius: 41, backgroundColor: Colors.surface },
  // The padding keeps the name off the panel's edge when the roles take two lines.
  names: { flex: 1, marginHorizontal: 12, paddingTop: 8 },
  name: Type.title,
  tags: { marginTop: 4 },
  groups: { paddingTop: 16, paddingHorizontal: 12, paddingBottom: 16, gap: 12 },
  card: { borderRadius: 8, overflow: "hidden", backgroundColor: Colors.surface },
});
