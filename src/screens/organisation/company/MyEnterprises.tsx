import { useEffect, useState, type ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { checkoutEnterprise, getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import { Colors, Type } from "@/constants/theme";
import { askFor } from "@/navigation/askFor";
import {
  gotoTargetTab,
  ME_TAB,
  resetToChannelList,
  showModal,
  showOperateResult,
} from "@/navigation/helpers";
import { leave, type ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getCurrentEnterpriseId, getMyEnterprises } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { withLoadingOverlay } from "@/ui/kit/dialogs/withLoadingOverlay";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import { Loading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

import { CompanyLogo } from "./CompanyLogo";

/** Shows the user's companies. The user can switch to another one, or create one. */
export default function MyEnterprises({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const enterprises = useSelector(getMyEnterprises);
  const currentId = useSelector(getCurrentEnterpriseId);
  const [enteringId, setEnteringId] = useState<Id>();
  // The service sends no event for a company that the user has created on another device.
  useEffect(() => void dispatch(getEnterprisesByUserId()), [dispatch]);

  async function enter(id: Id) {
    setEnteringId(id);
    // Covers the screen, because a form that the user opens during the switch would be lost.
    const { error } = await withLoadingOverlay(dispatch(checkoutEnterprise(id)));
    if (error) {
      if (!error.isOutdated) void showOperateResult(false, "请稍后重试");
      return leave(componentId);
    }
    // Other tabs may still show something of the previous company.
    await resetToChannelList();
    gotoTargetTab(ME_TAB);
  }
  const choose = useGuardedPress(enter);
  const create = useGuardedPress(async () => {
    const id = await askFor("CreateEnterprise", {});
    if (id) await enter(id);
  });

  const current = enterprises.find(({ id }) => id === currentId);
  return (
    <Page title="我的公司">
      <ScrollView>
        <Label>当前公司</Label>
        {current && (
          <Row
            logo={<CompanyLogo company={current} size={40} />}
            name={current.short_name}
            hasChevron
            onPress={() => showModal("EnterpriseView")}
          />
        )}
        <Label>我加入的公司，点击切换公司</Label>
        {enterprises
          .filter(({ id }) => id !== currentId)
          .map((company) => (
            <Row
              key={company.id}
              logo={<CompanyLogo company={company} size={40} />}
              name={company.short_name}
              isBusy={company.id === enteringId}
              disabled={!!enteringId}
              onPress={() => choose(company.id)}
            />
          ))}
        <Row
          logo={<IconBadge iconName="dept" iconSize={20} extraStyle={styles.createIcon} />}
          name="创建新公司"
          disabled={!!enteringId}
          onPress={create}
        />
      </ScrollView>
    </Page>
  );
}

const Label = ({ children }: { children: string }) => <Text style={styles.label}>{children}</Text>;

interface RowProps {
  logo: ReactNode;
  name: string;
  isBusy?: boolean;
  hasChevron?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

const Row = ({ logo, name, isBusy, hasChevron, disabled, onPress }: RowProps) => (
  <SelectableRow
    avatar={logo}
    description={
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
    }
    sternIcon={
      isBusy && (
        <View>
          <Loading size="small" />
        </View>
      )
    }
    renderDefaultIcon={hasChevron}
    disabled={disabled}
    holdLineAction={onPress}
    height={60}
    containerStyle={styles.row}
  />
);

const styles = StyleSheet.create({
  label: {
    ...Type.note,
    paddingHorizontal: 16,
    paddingVertical: 8,
    backgroundColor: Colors.panel,
  },
  row: { paddingLeft: 12 },
  name: { ...Type.row, flex: 1 },
  createIcon: { padding: 10, backgroundColor: Colors.primary },
});
