import { AppConfig } from "@/constants/appConfig";
import { goToAssignScreen } from "@/navigation/helpers";

const addresses = {
  服务协议: AppConfig.ServiceAgreementURL,
  隐私政策: AppConfig.PrivacyPolicyURL,
  注销协议: AppConfig.AccountCancellationURL,
};

export type AgreementTitle = keyof typeof addresses;

export const openAgreement = (title: AgreementTitle) =>
  goToAssignScreen("PureWebViewScreen", { title, uri: addresses[title] });
