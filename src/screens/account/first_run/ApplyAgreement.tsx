import { useEffect, useState } from "react";

import { dismissModal } from "@/navigation/helpers";
import { addBackGuard } from "@/navigation/nav";
import type { ScreenProps } from "@/navigation/nav";
import { exitApp } from "@/platform/exitApp";
import { Text } from "@/platform/text";
import { ChoiceDialog, dialogText } from "@/ui/kit/dialogs/ChoiceDialog";

import { AgreementLink } from "../AgreementLink";

/** Asks for consent to the agreements. The dialog cannot be skipped. */
export default function ApplyAgreement({ componentId }: ScreenProps) {
  const [refused, setRefused] = useState(false);
  useEffect(() => addBackGuard(componentId, () => true), [componentId]);

  if (refused) {
    return (
      <ChoiceDialog
        title={"您需要同意本隐私政策才能\n继续使用Wendro"}
        no={{ text: "退出应用", onPress: exitApp }}
        yes={{ text: "再次查看", onPress: () => setRefused(false) }}
      >
        <Text style={dialogText}>若您不同意本隐私政策, 很遗憾我们将不能为您提供服务</Text>
      </ChoiceDialog>
    );
  }
  return (
    <ChoiceDialog
      title="服务协议和隐私政策"
      no={{ text: "暂不同意", onPress: () => setRefused(true) }}
      yes={{ text: "同意并接受", onPress: dismissModal }}
    >
      <Text style={dialogText}>
        请你务必认真阅读、充分理解“服务协议”和“隐私政策”各条款，包括但不限于：为了更好地向你提供服务，我们需要收集你的设备标识、操作日志等信息用于分析、优化应用性能。
      </Text>
      <Text style={dialogText}>
        你可阅读
        <AgreementLink page="服务协议" />和<AgreementLink page="隐私政策" />
        了解详细信息。如果你同意，请点击下面按钮开始接受我们的服务。
      </Text>
    </ChoiceDialog>
  );
}
