import { useState } from "react";
import { StyleSheet, View } from "react-native";

import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Image } from "@/records/organisation";
import { ChoiceDialog, dialogText } from "@/ui/kit/dialogs/ChoiceDialog";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

/** Shows the default avatar, which the service has drawn, and asks whether it should replace the user's own. */
export default function RestoreAvatar({
  answer,
  avatar,
}: ScreenProps<{ answer: Answer<Image>; avatar: Image }>) {
  const [processing, setProcessing] = useState(false);
  const restore = async () => {
    setProcessing(true);
    await answer.submit(avatar);
    setProcessing(false);
  };
  return (
    <ChoiceDialog
      no={{ text: "取消", onPress: answer.cancel }}
      yes={{ text: "恢复", onPress: restore, processing }}
      onPressOutside={answer.cancel}
    >
      <View style={styles.content}>
        <StaffIcon size={48} avatar={avatar} />
        <Text style={dialogText}>确定恢复上面默认的头像？</Text>
      </View>
    </ChoiceDialog>
  );
}

const styles = StyleSheet.create({ content: { alignItems: "center", gap: 12 } });
