import { Platform, StyleSheet } from "react-native";

import { ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

import { openAgreement } from "./openAgreement";
import type { AgreementTitle } from "./openAgreement";

interface Props {
  page: AgreementTitle;
  name?: string;
}

/** An inline link that opens one of the agreements. */
export function AgreementLink({ page, name = page }: Props) {
  const open = useGuardedPress(() => openAgreement(page));
  return (
    <>
      {/* A space without width, because VoiceOver takes links without a text between them for one. In browsers, it would
          add a gap between "》" and "《". */}
      {Platform.OS !== "web" && "\u200B"}
      <Text accessibilityRole="link" style={styles.link} onPress={open}>
        《{name}》
      </Text>
    </>
  );
}

const styles = StyleSheet.create({ link: { color: ElementColors.agreement } });
