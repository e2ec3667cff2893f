import { useEffect } from "react";
import { Image, ScrollView, StyleSheet, View } from "react-native";

import { loadEnterpriseIfNeedFields } from "@/actions/organisation/enterprises";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { DefaultUserId } from "@/constants/general";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { getFullNameOfStaff } from "@/domain/staffNames";
import { useScreenSize } from "@/navigation/column";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { getCurrentEnterprise, getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffRoleTags } from "@/ui/kit/people/StaffRoleTags";
import { createTaskByForm } from "@/ui/tasks/createTaskByForm";

import dismissSign from "@assets/pictures/dismiss_sign.png";

import { CardPage, HEADER_IMAGE_SIZE } from "../CardPage";
import { ContactAdminTip } from "../ContactAdminTip";
import { StaffProfileInfo } from "./StaffProfileInfo";

/** Shows a member of the company, with the contact details. */
export default function StaffProfile({ userId }: ScreenProps<{ userId: Id }>) {
  const dispatch = useDispatch();
  const staff = useSelector((state) => getStaffByUserId(state, userId));
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  useEffect(() => void dispatch(loadEnterpriseIfNeedFields(enterpriseId)), [dispatch, enterpriseId]);

  return (
    <CardPage title="成员信息" header={staff && <StaffProfileHeader staff={staff} />}>
      <Loaded
        value={staff}
        load={() => dispatch(loadStaffViewsIfNeed([userId]))}
        reloadKey={userId}
        emptyText="成员"
      >
        {(staff) => <Body staff={staff} />}
      </Loaded>
    </CardPage>
  );
}

function StaffProfileHeader({ staff }: { staff: StaffView }) {
  const dispatch = useDispatch();
  const isSelf = useSelector(getCurrentUserId) === staff.user_id;
  const isAssistant = staff.user_id === DefaultUserId;
  const sex = staff.sex === "Male" ? "male" : "female";
  return (
    <View style={styles.head}>
      <View style={styles.ring}>
        <StaffIcon size={HEADER_IMAGE_SIZE} avatar={staff.avatar} />
        {!isAssistant && (
          <View style={[styles.sex, { backgroundColor: ElementColors[sex] }]}>
            <IconFont name={sex} size={12} color={Colors.onFill} />
          </View>
        )}
      </View>
      {!isAssistant && !isSelf && !staff.delete_at && (
        <PrimaryButton
          text="有事找TA办"
          style={styles.ask}
          onPress={() => dispatch(createTaskByForm({ defaultTask: { admin_ids: [staff.user_id] } }))}
        />
      )}
    </View>
  );
}

function Body({ staff }: { staff: StaffView }) {
  const company = useSelector(getCurrentEnterprise)?.full_name;
  const isSelf = useSelector(getCurrentUserId) === staff.user_id;
  const isAdmin = useSelector(isCurrentUserAdmin);
  const isAssistant = staff.user_id === DefaultUserId;
  // The name stays in sight, unless that would leave no room for the rows.
  const isLow = useScreenSize().height < 400;
  const title = (
    <View style={styles.title}>
      <Text style={styles.name}>{getFullNameOfStaff(staff)}</Text>
      <Text style={styles.company}>{isAssistant ? "Wendro" : company}</Text>
      <StaffRoleTags userId={staff.user_id} containerStyle={styles.tags} />
    </View>
  );

  return (
    <>
      {!isLow && title}
      <ScrollView>
        {isLow && title}
        <View style={styles.content}>
          {isAssistant ? (
            <Text style={styles.greeting}>我是系统机器人，竭尽全力为您服务。</Text>
          ) : staff.delete_at ? (
            <Image accessibilityLabel="已离职" source={dismissSign} style={styles.dismissed} />
          ) : (
            <>
              <StaffProfileInfo staff={staff} />
              {isSelf || isAdmin ? (
                <PrimaryButton
                  text="修改资料"
                  style={styles.edit}
                  onPress={() => showModal("EditProfile", { userId: staff.user_id })}
                />
              ) : (
                <ContactAdminTip tipText="需修改成员信息，请联系" tipStyle={styles.edit} />
              )}
            </>
          )}
        </View>
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  head: {
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  ring: { marginTop: -28, padding: 4, borderRadius: 41, backgroundColor: Colors.surface },
  sex: {
    position: "absolute",
    right: 4,
    bottom: 4,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
  },
  ask: { height: 36, paddingHorizontal: 16, borderRadius: 18 },
  title: {
    paddingHorizontal: 20,
    paddingTop: 8,
    paddingBottom: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: Colors.line,
  },
  content: { paddingHorizontal: 20, paddingBottom: 32 },
  name: { ...Type.title, fontSize: 22, lineHeight: 30 },
  company: { ...Type.note, marginTop: 4 },
  tags: { marginTop: 10 },
  greeting: { ...Type.body, marginTop: 32, lineHeight: 24 },
  dismissed: { width: 200, height: 150, marginTop: 48, alignSelf: "center" },
  edit: { marginTop: 32 },
});
