import { useContext, useEffect, useLayoutEffect, useState } from "react";
import type { PropsWithChildren } from "react";
import { Platform } from "react-native";
import { Provider } from "react-redux";

import { Client1 } from "@/client/client1";
import { SECOND } from "@/constants/general";
import { IntlProvider } from "@/i18n/IntlProvider";
import { Loading } from "@/navigation/Frame";
import { dismissOverlay, isOverlay, loadScreen, onNavigation, provideScreens } from "@/navigation/nav";
import type { ScreenLoader } from "@/navigation/nav";
import { ScreenId } from "@/navigation/useLeaveQuestion";
import NoConnection from "@/screens/account/NoConnection";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { logError } from "@/store/errors/logError";
import { useSelector } from "@/store/hooks";
import type { AppStore } from "@/store/types";
import { getCurrentLocale, getCurrentUserId } from "@/store/users/selectors";
import OperateResult from "@/ui/kit/dialogs/OperateResult";

/**
 * Every screen by its name. Its code is loaded when it opens. `Root`, `SelectPriority`, `AtList`, `ActionableFeedback`,
 * `SelectNoticeTimeAndMember` and `SelectDepartmentsMembers` are ready, but nothing opens them yet.
 */
export const screens = {
  // shared kit
  ChooseItemScreen: () => import("@/ui/kit/forms/ChooseItemScreen"),
  DatePicker: () => import("@/ui/kit/forms/DatePicker"),
  EditItemScreen: () => import("@/ui/kit/forms/EditItemScreen"),
  GraphicalPreview: () => import("@/ui/media/GraphicalPreview"),
  ImagePreview: () => import("@/ui/media/ImagePreview"),
  OptionsModal: () => import("@/ui/kit/dialogs/OptionsModal"),
  Popover: () => import("@/ui/kit/dialogs/Popover"),
  Root: () => import("@/ui/kit/pages/Root"),
  // Like `NoConnection`, this screen reports failures: a browser could not load its code after the connection is lost.
  OperateResult: async () => ({ default: OperateResult }),
  SelectPriority: () => import("@/ui/kit/forms/SelectPriority"),
  PureWebViewScreen: () => import("@/ui/kit/web/PureWebViewScreen"),
  WarningList: () => import("@/ui/kit/dialogs/WarningList"),
  Toast: () => import("@/ui/kit/dialogs/Toast"),
  TooltipModal: () => import("@/ui/kit/dialogs/TooltipModal"),
  WebPage: () => import("@/ui/kit/web/WebPage"),
  WebPagePerf: () => import("@/ui/kit/web/WebPagePerf"),
  VideoPreview: () => import("@/ui/media/VideoPreview"),
  Apply: () => import("@/ui/media/Apply"),
  FourBallsLoading: () => import("@/ui/kit/dialogs/FourBallsLoading"),
  Code: () => import("@/ui/text/blocks/Code"),
  Table: () => import("@/ui/text/blocks/Table"),
  TableImage: () => import("@/ui/text/blocks/TableImage"),

  // account
  StartPage: () => import("@/screens/account/first_run/StartPage"),
  ApplyAgreement: () => import("@/screens/account/first_run/ApplyAgreement"),
  StoreAgreement: () => import("@/screens/account/first_run/StoreAgreement"),
  AboutQEL: () => import("@/screens/account/own_page/AboutQEL"),
  CompleteEnterprise: () => import("@/screens/account/CompleteEnterprise"),
  FunctionIntroduction: () => import("@/screens/account/own_page/FunctionIntroduction"),
  Login: () => import("@/screens/account/sign_in/Login"),
  ModifyPhone: () => import("@/screens/account/security/ModifyPhone"),
  NoConnection: async () => ({ default: NoConnection }),
  PasswordSetting: () => import("@/screens/account/security/PasswordSetting"),
  ResetPassword: () => import("@/screens/account/security/ResetPassword"),
  Settings: () => import("@/screens/account/own_page/Settings"),
  UploadImage: () => import("@/ui/media/UploadImage"),
  UserCancel: () => import("@/screens/account/cancellation/UserCancel"),
  PersonalInformation: () => import("@/screens/account/own_page/PersonalInformation"),
  UpdateNotice: () => import("@/screens/account/UpdateNotice"),
  ProblemFeedback: () => import("@/screens/account/feedback/ProblemFeedback"),

  // channels
  AtList: () => import("@/screens/composer/CommandList"),
  CommandList: () => import("@/screens/composer/CommandList"),
  ScrollChannel: () => import("@/screens/channels/ScrollChannel"),
  ChannelRemoveMember: () => import("@/screens/channels/ChannelRemoveMember"),
  PostCombineDetail: () => import("@/screens/channels/PostCombineDetail"),
  ReaderInfo: () => import("@/screens/channels/ReaderInfo"),
  SelectChannel: () => import("@/screens/channels/forward/SelectChannel"),
  SelectTask: () => import("@/ui/pickers/SelectTask"),
  Forward: () => import("@/screens/channels/forward/Forward"),
  ChannelDetailImages: () => import("@/screens/channels/media/ChannelDetailImages"),
  ChannelDetailFiles: () => import("@/screens/channels/media/ChannelDetailFiles"),
  FilePreview: () => import("@/screens/channels/media/FilePreview"),
  ChannelDetailFlagged: () => import("@/screens/channels/ChannelDetailFlagged"),
  ChannelList: () => import("@/screens/channels/ChannelList"),
  // A part of the search screen.
  FoundPosts: () => import("@/screens/channels/FoundPosts"),

  // composer
  PostTextareaOptionsModal: () => import("@/screens/composer/PostTextareaOptionsModal"),

  // tasks
  ActionableFeedback: () => import("@/screens/tasks/ActionableFeedback"),
  CreateTemplateTask: () => import("@/screens/tasks/templates/CreateTemplateTask"),
  TaskDetail: () => import("@/screens/tasks/TaskDetail"),
  TaskTreeDetail: () => import("@/screens/tasks/TaskTreeDetail"),
  CreateTask: () => import("@/screens/tasks/CreateTask"),
  TaskTemplateLibrary: () => import("@/screens/tasks/templates/TaskTemplateLibrary"),
  TaskTemplatePreview: () => import("@/screens/tasks/templates/TaskTemplatePreview"),
  Collaboration: () => import("@/screens/tasks/Collaboration"),
  EntranceList: () => import("@/screens/tasks/EntranceList"),
  TaskStaffSelector: () => import("@/ui/task_fields/TaskStaffSelector"),
  FieldOptions: () => import("@/ui/task_fields/FieldOptions"),

  // objectives
  ChannelMembers: () => import("@/screens/objectives/members/ChannelMembers"),
  ChannelDeleteMembers: () => import("@/screens/objectives/members/ChannelDeleteMembers"),
  Objective: () => import("@/screens/objectives/Objective"),
  ObjectiveDetail: () => import("@/screens/objectives/detail/ObjectiveDetail"),
  ObjectiveExpressionPreview: () => import("@/screens/objectives/detail/ObjectiveExpressionPreview"),
  Labels: () => import("@/ui/pickers/Labels"),

  // progress
  Notices: () => import("@/screens/progress/reminders/Notices"),
  NoticeModal: () => import("@/screens/progress/NoticeModal"),
  NoticeForm: () => import("@/screens/progress/reminders/NoticeForm"),
  RepeatCycleSelect: () => import("@/screens/progress/reminders/RepeatCycleSelect"),
  Reports: () => import("@/screens/progress/reports/Reports"),
  // `MonthCalendar` and `ReportOverview` are shown in the first tab, like `TeamOverview` and `ResourceView`.
  MonthCalendar: () => import("@/screens/progress/calendar/MonthCalendar"),
  ReportOverview: () => import("@/screens/progress/reports/ReportOverview"),
  ReportForm: () => import("@/screens/progress/reports/ReportForm"),
  SelectNoticeTimeAndMember: () => import("@/screens/progress/reminders/SelectNoticeTimeAndMember"),
  CalendarDay: () => import("@/screens/progress/calendar/CalendarDay"),
  TaskGantts: () => import("@/screens/progress/gantt/TaskGantts"),
  Steps: () => import("@/screens/progress/steps/Steps"),
  WorkHours: () => import("@/screens/progress/hours/WorkHours"),

  // organisation
  AddMember: () => import("@/screens/organisation/departments/AddMember"),
  AdminList: () => import("@/screens/organisation/company/AdminList"),
  ChannelAddMembers: () => import("@/ui/pickers/ChannelAddMembers"),
  CreateDepartment: () => import("@/screens/organisation/departments/CreateDepartment"),
  CreateEnterprise: () => import("@/screens/organisation/company/CreateEnterprise"),
  CreateProfile: () => import("@/screens/organisation/staff/CreateProfile"),
  DealInvite: () => import("@/screens/organisation/DealInvite"),
  Department: () => import("@/screens/organisation/departments/Department"),
  DepartmentMembers: () => import("@/screens/organisation/departments/DepartmentMembers"),
  DismissStaff: () => import("@/screens/organisation/departments/DismissStaff"),
  EditProfile: () => import("@/screens/organisation/staff/EditProfile"),
  Enterprise: () => import("@/screens/organisation/departments/Enterprise"),
  EnterpriseView: () => import("@/screens/organisation/company/EnterpriseView"),
  Industry: () => import("@/screens/organisation/company/Industry"),
  IndustrySearch: () => import("@/screens/organisation/company/IndustrySearch"),
  InviteList: () => import("@/screens/organisation/invitations/InviteList"),
  InviteMember: () => import("@/screens/organisation/invitations/InviteMember"),
  ModifyDepartment: () => import("@/screens/organisation/departments/ModifyDepartment"),
  ModifyEnterprise: () => import("@/screens/organisation/company/ModifyEnterprise"),
  MyEnterprises: () => import("@/screens/organisation/company/MyEnterprises"),
  SelectArea: () => import("@/screens/organisation/company/SelectArea"),
  SelectDepartment: () => import("@/ui/pickers/SelectDepartment"),
  SelectDepartmentsMembers: () => import("@/ui/pickers/SelectMember"),
  SelectMember: () => import("@/ui/pickers/SelectMember"),
  SelectChannelMembers: () => import("@/ui/pickers/SelectChannelMembers"),
  SelectMemberInChannel: () => import("@/ui/pickers/SelectMemberInChannel"),
  RestoreAvatar: () => import("@/screens/organisation/staff/RestoreAvatar"),
  StaffProfile: () => import("@/screens/organisation/staff/StaffProfile"),
  TextFieldScreen: () => import("@/ui/kit/forms/EditItemScreen"),
  SelectFieldScreen: () => import("@/ui/kit/forms/ChooseItemScreen"),

  // insight
  Search: () => import("@/screens/insight/search/Search"),
  TaskStatistic: () => import("@/screens/insight/statistics/TaskStatistic"),
  TeamOverview: () => import("@/screens/insight/team/TeamOverview"),
  ResourceView: () => import("@/screens/insight/resources/ResourceView"),
  OverviewTeamFilter: () => import("@/screens/insight/team/OverviewTeamFilter"),
} satisfies Record<string, ScreenLoader>;

declare module "@/navigation/nav" {
  interface Registry {
    screens: typeof screens;
  }
}

/** Registers all screens, once per process, before the first root is set. */
export function registerScreens(store: AppStore) {
  provideScreens(
    screens,
    ({ children }) => (
      <Provider store={store}>
        <UserRoot>
          <LocaleRoot>{children}</LocaleRoot>
        </UserRoot>
      </Provider>
    ),
    (error) => void store.dispatch(logError(error)),
  );
  if (Platform.OS === "web") preloadScreens();
}

/**
 * Loads the code of all screens in advance, because a browser could not load it without a connection when a screen
 * first opens. This starts a while after the first screen has appeared, and continues whenever the browser is idle.
 */
function preloadScreens() {
  const stop = onNavigation("appeared", async () => {
    stop();
    await new Promise((resolve) => setTimeout(resolve, 3 * SECOND));
    for (const name of Object.keys(screens)) {
      await waitUntilIdle();
      // A screen that cannot be loaded now is loaded when it opens.
      await loadScreen(name).catch(() => {});
    }
  });
}

const waitUntilIdle = () =>
  new Promise<void>((resolve) => {
    if ("requestIdleCallback" in globalThis) requestIdleCallback(() => resolve());
    else setTimeout(resolve, 50);
  });

/**
 * Unmounts a screen when its user's session ends, or when the store is cleared for a restart. Otherwise the screen
 * would keep sending requests until the next first screen appears.
 */
function UserRoot({ children }: PropsWithChildren) {
  const isSignedIn = useSelector(getCurrentUserId) !== "";
  const isAtWork = useSelector(getCurrentEnterpriseId) !== "";
  const [initial] = useState({ isSignedIn, isAtWork });
  const hasSessionEnded = (initial.isSignedIn && !isSignedIn) || (initial.isAtWork && !isAtWork);
  // The next first screen replaces all other screens, but not the overlays: an invitation would count as open forever.
  const screenId = useContext(ScreenId);
  useEffect(() => {
    if (hasSessionEnded && isOverlay(screenId)) void dismissOverlay(screenId);
  }, [hasSessionEnded, screenId]);
  if (!hasSessionEnded) return children;
  // The next start may take long. Components without a view of their own have no screen id, and show nothing.
  return screenId ? <Loading /> : null;
}

/** Applies the user's language to texts, dates and the responses of the service. */
function LocaleRoot({ children }: PropsWithChildren) {
  const locale = useSelector(getCurrentLocale);
  // A layout effect runs before the effects in which screens send their first requests.
  useLayoutEffect(() => Client1.setAcceptLanguage(locale), [locale]);
  return <IntlProvider locale={locale}>{children}</IntlProvider>;
}
