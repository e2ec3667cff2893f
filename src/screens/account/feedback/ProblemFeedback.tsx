import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { latestOnly } from "@/actions/request";
import { createFeedback } from "@/actions/session/feedback";
import { AppConfig } from "@/constants/appConfig";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { FileLogger } from "@/platform/fileLog";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { Page } from "@/ui/kit/pages/Page";

import { FeedbackFooter } from "./FeedbackFooter";
import { FeedbackImageGrid } from "./FeedbackImageGrid";
import { TypeChoice, type FeedbackType } from "./TypeChoice";
import { useFeedbackPictures } from "./useFeedbackPictures";

const MAX_TITLE = 16;
const MAX_DETAIL = 320;
const LOG_LENGTH = 1000;

type Props = ScreenProps<{
  title: string;
  /** Set when the user reports what somebody has written. Such a report has no type to choose. */
  hiddenType?: boolean;
  /** Called instead of closing the form when the user discards it. */
  closeCurrentSelector?: () => void;
}>;

/** Sends a problem, a suggestion or the end of the log to the developers of the app. */
export default function ProblemFeedback({
  componentId,
  title: pageTitle,
  hiddenType = false,
  closeCurrentSelector,
}: Props) {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const [types] = useState<FeedbackType[]>(
    enterpriseId === AppConfig.LogFeedbackEnterpriseId ? ["Issue", "Suggest", "Log"] : ["Issue", "Suggest"],
  );
  const [type, setType] = useState<FeedbackType>("Issue");
  const [values, setValues] = useState({ title: "", detailInfo: "" });
  const [errors, setErrors] = useState<{ title?: string; detailInfo?: string }>({});
  const [isSending, setIsSending] = useState(false);
  const [takeLatest] = useState(latestOnly);
  const pictures = useFeedbackPictures();

  const isLog = type === "Log";
  const { title, detailInfo } = values;
  const subject = hiddenType ? "举报" : "反馈";
  const check = {
    title: (text: string) =>
      text ? getLengthError("标题", text, MAX_TITLE) : `请填写${hiddenType ? "举报" : "反馈问题建议"}标题`,
    detailInfo: (text: string) => (text ? getLengthError("描述", text, MAX_DETAIL) : "请输入描述"),
  };
  const hasErrors = !!(errors.title || errors.detailInfo);
  const isSendable = isLog ? !!detailInfo : !hasErrors && !!title && !!detailInfo;

  const change = (id: string, text: string) => {
    const field = id as keyof typeof values;
    setValues((oldValues) => ({ ...oldValues, [field]: text }));
    if (!check[field](text)) setErrors((oldErrors) => ({ ...oldErrors, [field]: undefined }));
  };

  const field = (id: keyof typeof values) => ({
    id,
    value: values[id],
    errorText: errors[id],
    onChange: change,
  });

  async function chooseType(next: FeedbackType) {
    setType(next);
    if (next !== "Log") {
      takeLatest.cancel();
      return change("detailInfo", "");
    }
    const log = await takeLatest(FileLogger.readEnd(LOG_LENGTH).then((end) => end ?? "log is empty"));
    if (log !== undefined) change("detailInfo", log || "content is empty");
  }

  const send = useGuardedPress(async () => {
    if (!isLog) {
      if (pictures.isUploading) return alert("正在上传文件，请稍后");
      const newErrors = { title: check.title(title), detailInfo: check.detailInfo(detailInfo) };
      setErrors(newErrors);
      if (newErrors.title || newErrors.detailInfo) return;
    }
    setIsSending(true);
    const { data, error } = await dispatch(
      createFeedback(
        isLog
          ? { type: "Issue", title: "日志", description: detailInfo.slice(-LOG_LENGTH) }
          : { type, title, description: detailInfo, attachment_ids: pictures.ids },
      ),
    );
    setIsSending(false);
    const sent = isLog ? "日志" : subject;
    if (error) return alert(`${sent}发送失败`);
    if (!data?.id) return;
    alert(`${sent}发送成功`);
    void dismissSpecifiedModal(componentId);
  });

  const typeChoice = !hiddenType && (
    <TypeChoice types={types} value={type} onChange={(next) => void chooseType(next)} />
  );
  return (
    <Page
      title={pageTitle}
      backText="取消"
      right={<ClickableText text="发送" clickable={isSendable} processing={isSending} pressFunc={send} />}
      leaveQuestion={{
        title: `确定放弃${subject}吗?`,
        confirmText: "确定",
        onLeave: closeCurrentSelector,
      }}
    >
      {isLog ? (
        <ScrollView>
          {typeChoice}
          <View style={styles.log}>
            <Text selectable style={Type.note}>
              {detailInfo}
            </Text>
          </View>
        </ScrollView>
      ) : (
        <FormScrollView showsVerticalScrollIndicator={false}>
          {typeChoice}
          <TextSetting
            label="标题"
            placeholder={hiddenType ? "" : "如：时间显示错误"}
            maxLength={MAX_TITLE}
            {...field("title")}
          />
          <TextSetting
            label="描述"
            placeholder={hiddenType ? "" : "问题补充，如果是错误，请描述重现错误步骤"}
            maxLength={MAX_DETAIL}
            {...field("detailInfo")}
          />
          <FeedbackImageGrid {...pictures} />
        </FormScrollView>
      )}
      <FeedbackFooter isStill={pictures.pictures.length > 5} />
    </Page>
  );
}

const getLengthError = (name: string, text: string, max: number) =>
  text.length > max ? `${name}不能多于${max}个字` : undefined;

const styles = StyleSheet.create({
  log: { margin: 16, padding: 12, borderWidth: 1, borderColor: Colors.line, borderRadius: 8 },
});
