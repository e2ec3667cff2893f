import { dismissModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { ChoiceDialog, dialogText } from "@/ui/kit/dialogs/ChoiceDialog";

/** Explains why the app uses the device's storage. The system asks for permission when a file is first accessed. */
export default function StoreAgreement({ confirmCallback }: { confirmCallback: () => void }) {
  // Both buttons continue, because the app also works without the permission.
  const proceed = () => {
    void dismissModal();
    confirmCallback();
  };
  return (
    <ChoiceDialog
      title="存储权限使用说明"
      no={{ text: "拒绝", onPress: proceed }}
      yes={{ text: "同意", onPress: proceed }}
    >
      <Text style={dialogText}>用户发送或保存照片、视频、文件和日志。不授权该权限不影响App正常使用。</Text>
      <Text style={dialogText}>是否允许“Wendro”访问您设备上的存储?</Text>
    </ChoiceDialog>
  );
}
