import { useContext, type ReactNode } from "react";
import { Image, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { leave } from "@/navigation/nav";
import { ScreenId } from "@/navigation/useLeaveQuestion";
import { AppStatusBar, StatusLightBar } from "@/ui/kit/bars/AppStatusBar";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { BarTitle } from "@/ui/kit/bars/BarTitle";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import picture from "@assets/pictures/enterprise_detail.png";

interface Props {
  title?: string;
  /** Shown on the upper edge of the card. */
  header?: ReactNode;
  children: ReactNode;
}

/** The layout of a profile: a card over a picture. */
export function CardPage({ title, header, children }: Props) {
  const screenId = useContext(ScreenId);
  const { width } = useScreenSize();
  return (
    <View style={styles.page}>
      <Image source={picture} resizeMode="cover" style={[styles.picture, { height: (width * 157) / 150 }]} />
      <ScreenContainer backgroundColor="transparent">
        <AppStatusBar barStyle={StatusLightBar} />
        <NavBarLayout
          style={{ containerStyle: styles.bar }}
          leftButtons={
            <BackButton
              iconColor={Colors.onFill}
              pressBackground="transparent"
              backAction={() => leave(screenId)}
            />
          }
          titles={<BarTitle style={styles.title}>{title}</BarTitle>}
        />
        <View style={styles.card}>
          {header}
          {children}
        </View>
      </ScreenContainer>
    </View>
  );
}

/** The diameter of the round picture on the upper edge of the card. */
export const HEADER_IMAGE_SIZE = 73;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: Colors.surface },
  picture: { position: "absolute", top: 0, width: "100%" },
  bar: { backgroundColor: "transparent" },
  title: { color: Colors.onFill },
  card: {
    flex: 1,
    marginTop: 56,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: Colors.surface,
  },
});
