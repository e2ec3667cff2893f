import { ScrollView, StyleSheet, View } from "react-native";

import { loadEnterpriseIfNeedFields } from "@/actions/organisation/enterprises";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { formatTime } from "@/common/dates";
import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import type { EnterpriseInfo } from "@/records/organisation";
import { getCurrentEnterprise, getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { CardPage, HEADER_IMAGE_SIZE } from "../CardPage";
import { ContactAdminTip } from "../ContactAdminTip";
import { ProfileFieldRow } from "../ProfileFieldRow";
import { CompanyLogo } from "./CompanyLogo";
import { useAreaPath } from "./useAreaPath";

/** Shows the profile of the current company. */
export default function EnterpriseView() {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const company = useSelector(getCurrentEnterprise);
  return (
    <CardPage
      title={company?.short_name}
      header={
        company && (
          <View style={styles.ring}>
            <CompanyLogo company={company} size={HEADER_IMAGE_SIZE} />
          </View>
        )
      }
    >
      <Loaded
        value={company?.creator_id ? company : undefined}
        load={() => dispatch(loadEnterpriseIfNeedFields(enterpriseId))}
        emptyText="公司资料"
      >
        {(company) => <Fields company={company} />}
      </Loaded>
    </CardPage>
  );
}

function Fields({ company }: { company: EnterpriseInfo }) {
  const isAdmin = useSelector(isCurrentUserAdmin);
  const creator = useCreator(company.creator_id);
  const area = useAreaPath(company)
    .map(({ name }) => name)
    .join("");
  const rows = {
    公司全称: company.full_name,
    公司简称: company.short_name,
    创始人: creator?.name,
    公司地址: area + (company.address ?? ""),
    联系电话: company.phone,
    公司域名: company.domain,
    所属行业: company.industry_name,
    创建时间: company.create_at ? formatTime(company.create_at) : "",
    公司ID: company.no,
  };
  return (
    <>
      <ScrollView contentContainerStyle={styles.list}>
        {Object.entries(rows).map(([label, value]) => (
          <ProfileFieldRow
            key={label}
            fieldName={label}
            contentText={value}
            emptyFiltered={false}
            extraContainerStyle={styles.row}
          />
        ))}
      </ScrollView>
      <View style={styles.foot}>
        {isAdmin ? (
          <PrimaryButton text="修改公司资料" onPress={() => showModal("ModifyEnterprise")} />
        ) : (
          <ContactAdminTip tipText="需要修改公司资料，请联系" />
        )}
      </View>
    </>
  );
}

/** Loads the founder separately, so that the page does not wait for this record: the founder may have left long ago. */
function useCreator(userId: string) {
  const dispatch = useDispatch();
  const creator = useSelector((state) => getStaffByUserId(state, userId));
  useLoadMissing(!creator, () => dispatch(loadStaffViewsIfNeed([userId])), userId);
  return creator;
}

const styles = StyleSheet.create({
  ring: {
    marginTop: -HEADER_IMAGE_SIZE / 2 - 4,
    alignSelf: "center",
    padding: 4,
    borderRadius: HEADER_IMAGE_SIZE,
    backgroundColor: Colors.surface,
  },
  list: { paddingHorizontal: 20, paddingBottom: 16 },
  row: { paddingVertical: 10, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: Colors.line },
  foot: { paddingHorizontal: 20, paddingVertical: 12 },
});
