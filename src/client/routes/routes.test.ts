import type { HttpRequest } from "@/platform/http";
import { sendRequest } from "@/platform/http";

import { Client1 } from "../client1";
import * as account from "./account";
import * as messaging from "./messaging";
import { objectiveRoutes } from "./objectives";
import * as organisation from "./organisation";
import { postRoutes } from "./posts";
import { progressRoutes } from "./progress";
import { systemRoutes } from "./system";
import * as work from "./work";

jest.mock("@/platform/cookies", () => ({ getCookies: async () => ({}) }));
jest.mock("@/platform/http");

const { ChannelClient, FileClient } = messaging;
type Routes = Record<string, (...args: unknown[]) => unknown>;

const families = {
  Client1: { ...systemRoutes, ...postRoutes, ...objectiveRoutes, ...progressRoutes },
  ...account,
  ...messaging,
  ...organisation,
  ...work,
} as unknown as Record<string, Routes>;

// What each route sends when it is called with the texts a, b, c and d. ".." stands for the server itself.
const requests: Record<string, string> = {
  Client1: `
    ping GET /system/ping?time=0
    loadSystemTimestamp GET /system/timestamp
    getClientConfig GET /config/client
    getUserDataQueues GET /enterprises/a/queue/b/c/d
    getUserDataOverrides GET /enterprises/a/override/b/c/d
    getIndustries GET /resources/industries/a/children
    getIndustriesTree GET /resources/industries/a/children/tree
    searchIndustries GET /resources/industries/b?term=a
    getCommands GET /commands?channel_id=a
    executeCommand POST /commands/execute a
    loadStaffDataMeta GET /enterprises/a/data_metas/organization/staffs/staff
    loadCollaborationDataMetas GET /enterprises/a/data_metas/collaboration/b
    loadUserRoles GET /enterprises/a/user/roles
    loadUserAuthorisedTokens GET /enterprises/a/authorizations/b
    createFeedback POST /enterprises/a/feedback b
    getFeedback GET /feedbacks/a
    loadGuideItems GET /guide_items/a
    handleGuideItem POST /guide_items/a/b/ack {status:c}
    triggerGuideItemPush POST /enterprises/a/guide_items/b/push
    loadAllCollaborationEntrances GET /enterprises/a/entrances/collaboration
    addEntrance POST /enterprises/a/entrances/collaboration b
    modifyEntrance PUT /enterprises/a/entrances/collaboration b
    enableQuickEntrance PUT /enterprises/a/entrances/collaboration/enable/quick b
    enableDataMetaEntrance PUT /enterprises/a/entrances/collaboration/enable/data_meta b
    orderQuickEntrance PUT /enterprises/a/entrances/collaboration/order b
    deleteEntrance DELETE /enterprises/a/entrances/collaboration/b
    loadAllFilters GET /enterprises/a/filters
    addFilter POST /enterprises/a/filters b
    modifyFilter PUT /enterprises/a/filters/b c
    deleteFilter DELETE /enterprises/a/filters/b
    loadPerformanceTodoCount GET ../perf/api/assessment/workbench/summary
    trackPromotionKoBiPush GET ../datatrack/promotion/kobipush?batchNo=a&userId=b
    createPost POST /channels/a/posts b
    forwardPost POST /channels/a/posts/forward b
    forwardFile POST /channels/a/files/forward b
    getPostsNearby GET /channels/a/posts/b/before/c/after/d
    getPostsBefore GET /channels/a/posts/b/before/c
    getPostsAfter GET /channels/a/posts/b/after/c
    recallPost PUT /posts/a/recall
    getFlaggedPostsInChannel GET /channels/a/posts/flagged/b/before/c
    getFlaggedPostsInEnterprise GET /enterprises/a/posts/flagged/b/before/c
    flaggedPost PUT /posts/a/flagged
    cancelFlaggedPost DELETE /posts/a/flagged
    readPosts POST /channels/a/posts/read b
    getPostReaderInfo GET /posts/a/reader_info
    getEnterprisePostSummaries POST /enterprises/posts/summaries a
    getPostSummaryList POST /enterprises/a/channels/posts/summaries b
    createObjective POST /objectives {objective:a,admin_member_id:b,parent_ids:c,previous_id:d}
    modifyObjective PUT /objectives/a/patch b
    modifyObjectiveBeginEndAt PUT /objectives/a/begin_end_at b
    addObjectiveParents POST /objectives/a/parents {parent_ids:b,previous_id:c}
    removeObjectiveParents DELETE /objectives/a/parents {parent_ids:b}
    deleteObjective DELETE /objectives/a
    loadObjectiveBetweenTime GET /enterprises/a/objectives/tree/b/c
    loadObjectiveTree GET /objectives/a/tree
    loadObjectiveChildren GET /objectives/a/children
    loadObjectiveParents GET /objectives/a/parents
    loadObjectiveDetails POST /enterprises/a/objectives/list b
    checkObjectivesExist GET /enterprises/a/objectives/exist
    loadObjectiveComputedInfos POST /enterprises/a/objectives/computed_info b
    loadObjectiveUpdateLogs POST /objectives/a/logs b
    modifyObjectiveUnit PUT /objectives/a/unit {unit:b}
    modifyObjectiveInitAmount PUT /objectives/a/init_amount {init_amount:b}
    modifyObjectivePlanAmount PUT /objectives/a/plan_amount {plan_amount:b}
    modifyObjectiveFinishedAmount PUT /objectives/a/finished_amount b
    createObjectivePlans POST /objectives/a/plans/b c
    resetObjectivePlans POST /objectives/a/plans/reset/b c
    loadObjectiveChildrenPlans GET /objectives/a/plans/b/children_summary
    modifyObjectivePlanIncreasedPlanAmount PUT /objectives/a/plans/b/increased_plan_amount {increased_plan_amount:c}
    modifyObjectivePlanIncreasedFinishedAmount PUT /objectives/a/plans/b/increased_finished_amount {increased_finished_amount:c}
    deleteObjectivePlan DELETE /objectives/a/plans/b
    getObjectiveExprRefs POST /objectives/a/expr/refs
    getObjectiveCalcReferencedStatus GET /objective_calc_ref/a/referenced
    getObjectiveExprTasks POST /enterprises/a/tasks/absolute_rooted {start:b,limit:c}
    modifyObjectiveExpr PUT /objectives/a/calc_expr b
    loadIntervalRootedTasks GET /enterprises/a/tasks/rooted/b/c
    loadTasksViewRange GET /enterprises/a/tasks/view/range
    getTaskCompareTree GET /tasks/a/compare_tree
    loadStatisticTaskDepartmentsMembers GET /tasks/a/statistics/departments/members
    loadStatisticTaskDepartmentsWorkHours GET /tasks/a/statistics/departments/work_hours
    loadStatisticTaskMembersWorkHours GET /tasks/a/statistics/members/work_hours
    loadTaskGoalValues GET /enterprises/a/channels/b/c/goal_value
    batchLoadTaskSteps POST /channels/steps {channel_ids:b}
    loadTaskMemberWorkHours GET /channels/a/work_hours
    createOrUpdateTaskMemberWorkHours POST /channels/a/work_hours b
    deleteTaskMemberWorkHours DELETE /channels/a/work_hours b
    loadTaskWorkHoursSummary GET /channels/a/work_hours/summary
    batchGetLTaskWorkHours POST /channels/work_hours {channel_ids:a}
    addChannelReport POST /channels/a/reports b
    updateChannelReport PUT /channels/a/reports/b c
    deleteChannelReport DELETE /channels/a/reports/b
    loadChannelReportList GET /channels/a/reports/b/before/c
    loadChannelReportChildList GET /channels/a/reports/children
    loadLatestChannelReport GET /channels/a/view/report
    loadChannelProgressRange GET /channels/a/progress/range
    getOverviewChannelReportList GET /enterprises/a/reports/c/b/before/d
    getReportUnreadCount GET /enterprises/a/reports/unread/count
    readReports POST /reports/read a
  `,
  OauthClient: `
    getDingtalkScanqrcode GET /oauth/dingtalk/scanqrcode
    getWechatScanqrcode GET /oauth/wechat/scanqrcode
    getDingtalkUserinfo POST /oauth/dingtalk/userinfo {tmp_auth_code:a,device_id:b}
    getWechatUserinfo POST /oauth/wechat/userinfo {code:a,device_id:b}
    signInWithApple POST /oauth/apple/userinfo {appleAuthRequestResponse:a,device_id:b}
    bindUser POST /oauth/binding a
  `,
  OpenPlatformClient: `
    loginByDdOauth POST /open_platform/dingtalk/sso a
    loadDdJsConfig POST /open_platform/dingtalk/jsconfig a
    loadOrganizationSyncStatus GET /open_platform/dingtalk/a/syncstatus
    loadDingTalkEnterpriseId GET /open_platform/dingtalk/a
    loadDdConversationInfo POST /open_platform/dingtalk/a/scope_info {scope_id:b}
    loginByFeishuOauth GET /open_platform/feishu/sso?auth_code=a
  `,
  UserClient: `
    register POST /users {phone:a,password:b,verify_code:c}
    getVerifyCode POST /users/sms/a/b
    login POST /users/login {device_id:d,phone:a,password:b,auto_login:c}
    logout POST /users/logout
    resetPasswordByPhone PUT /users/password/reset {phone:a,password:b,verify_code:c}
    getUserBySession GET /users?corp_id=a
    verifyUser POST /users/verify_code {verify_code:a}
    replacePhone PUT /users/phone {phone:a,verify_code:b}
    verifyPassword POST /users/password/verify {password:a}
    replacePassword PUT /users/password {old_password:a,new_password:b}
    loginPre POST /users/login/pre a
    isSigned GET /users/signed/a
    updateUserDeviceActivity PUT /users/device/activity {device_id:b}
    getDesktopOnline GET /users/desktop/online
    cancelUser DELETE /users {verify_code:a}
  `,
  ChannelClient: `
    loadPostChannelList GET /enterprises/a/real/channels/b/c
    loadChannel GET /enterprises/a/real/channels/b
    loadChannels POST /enterprises/a/real/channels b
    loadUnreadPostChannelList GET /enterprises/a/channels/unread/b/c
    loadMentionPostChannelList GET /enterprises/a/channels/unread/mention/b/c
    updateChannelDisturbing PUT /channels/a/b
    addChannelMembers POST /channels/a/members b
    deleteChannelMembers DELETE /channels/a/members b
    modifyChannelAdmin POST /channels/a/admin {admin_member_id:b}
    joinChannel POST /channels/a/join
  `,
  FileClient: `
    getFilesInChannel GET /channels/a/files/b/before/c
    getHistoryFilesInChannel GET /channels/a/files/b/versions/c/before/d
    deleteFile DELETE /files/a
    renameFile POST /files/a/rename {name:b}
    getImagesInChannel GET /channels/a/images/b/before/c
    getFilesByIds POST /channels/a/files b
  `,
  LruItemClient: `
    loadLruItems GET /enterprises/a/lru/b/c
  `,
  SearchClient: `
    searchStaffs POST /enterprises/a/search/staffs b
    searchTasks POST /enterprises/a/search/tasks b
    searchDepartments POST /enterprises/a/search/departments b
    searchDepartmentsMembers POST /enterprises/a/search/departments_members b
    searchTasksMembers POST /enterprises/a/search/tasks_members b
    searchPostSummaries POST /enterprises/a/search/post_summaries b
    searchPostsInChannel POST /channels/a/search/posts b
    searchTasksByTeamId POST /enterprises/a/search/tasks/b c
    searchChannels POST /enterprises/a/search/real_channels b
  `,
  DepartmentClient: `
    getDepartmentsByRole GET /enterprises/a/departments/b
    loadStaffsInDepartment GET /departments/a/staffs/b/before/c
    getDepartment GET /enterprises/a/departments/b
    getDepartmentTree GET /enterprises/a/departments/b/tree
    getDepartmentChildren GET /enterprises/a/departments/b/children
    getDepartmentFullPaths POST /enterprises/a/departments/full_paths b
    getStaffDepartmentFullPaths GET /enterprises/a/staffs/b/departments/full_paths
    addDepartment POST /departments a
    checkDepartmentExisted POST /departments/b/existed {name:a}
    modifyDepartment PUT /departments/b/c a
    deleteDepartment DELETE /departments/a
    setDepartmentManager PUT /departments/a/role b
    moveDepartmentMembers POST /departments/members/a/target/b c
    addDepartmentHRG POST /enterprises/a/departments/b/members/c/hrg
    removeDepartmentHRG DELETE /enterprises/a/departments/b/members/c/hrg
    addMainDepartment POST /enterprises/a/departments/b/members/c/main
    removeMainDepartment DELETE /enterprises/a/departments/b/members/c/main
  `,
  EnterpriseClient: `
    getEnterprisesByUserId GET /enterprises
    createEnterprise POST /enterprises a
    getEnterpriseById GET /enterprises/a
    loadEnterpriseSummary GET /enterprises/a/summary
    cancelEnterprise POST /enterprises/a/to_remove {verify_code:b}
    preventCancelEnterprise POST /enterprises/a/undo_remove
    syncEnterpriseRoles POST /enterprises/a/roles/immediate
    modifyEnterprise PUT /enterprises/b/c a
    updateLastEnterprise PUT /users/last_enterprise/a
    getEnterpriseAdmins GET /enterprises/a/staffs/admins
    loadEnterpriseDingtalkInfo GET /enterprises/a/dingtalk/info
  `,
  InviteClient: `
    batchInvite POST /enterprises/a/invites b
    getInviteList GET /invites
    dealInvite PUT /invites/a/b
    cancelInvite DELETE /enterprises/a/invites b
    resendInvite GET /invites/a/resend
    getInviteLink GET /enterprises/a/invite
    getNewInviteLink GET /enterprises/a/invites/b/refresh
    getInviteInfo GET /invites/a
    getInviteByIds POST /enterprises/a/invites/ids b
    loadEnterpriseInvites GET /enterprises/a/invites
    updateAddEnterpriseInStaff POST /invites/b {phone:a}
  `,
  StaffClient: `
    createSingleStaff POST /enterprises/a/invite b
    modifySingleStaff PUT /enterprises/a/staffs/b/full c
    dismissStaffs POST /enterprises/a/staffs/dismiss b
    batchImportStaffs POST /enterprises/a/staffs/batch b
    loadStaffViews POST /enterprises/a/staffs/list b
    autoCompleteUsers POST /staffs/a/after/b c
    updateCurrentStaffAvatar PUT /staffs/a/avatar/b {avatar_manual:c}
    getDefaultAvatar GET /staffs/a/avatar/default
  `,
  LabelClient: `
    createGoalUnitOrCustomStatus POST /enterprises/c/labels {type:a,name:b}
    getEnterpriseCustomStatus GET /enterprises/a/labels/type/b
    searchEnterpriseCustomStatus POST /enterprises/a/search/labels {type:c,name:b}
    searchUserGoalUnit POST /enterprises/a/search/labels {type:d,name:c,user_id:b}
    getUserGoalUnit GET /enterprises/a/users/b/labels/type/c
  `,
  NoticeClient: `
    createNotices POST /notices a
    getNoticesByNoticeIds POST /notices/list a
    getNoticesInChannel GET /channels/a/notices/c/before/b
    getNoticesInEnterprise GET /enterprises/a/notices/c/before/b
    getFinishedSendingsInChannel GET /channels/a/notices/sendings/c/finished/before/b
    getFinishedSendingsInEnterprise GET /enterprises/a/notices/sendings/c/finished/before/b
    pretreatNoticeSending POST /notices/a/pretreated
    loadSendingSummary POST /notices/sendings/summaries a
    loadSendingReceiverInfo GET /notices/sendings/a/receivers/info
    synchronousRunningSendingNotice GET /notices/sendings/a/unconfirmed/after/b
    modifyNotice PUT /notices/a b
    deleteNotice DELETE /notices/a
    respondNotice PUT /notices/sendings/a/b
    respondNotices PUT /notices/sendings/b a
    delayNotice PUT /notices/sendings/a/delay/b
    getNoticesLimitNextAt GET /enterprises/a/notices/b/c
    getNoticesLimitNoticeAt GET /enterprises/a/notices/history/b/c
    updateNoticeStatus PUT /notices/a/b
  `,
  StepClient: `
    getStepListBefore GET /channels/a/steps/b/before/c
    getStepListAfter GET /channels/a/steps/b/after/c
    createStep POST /channels/a/steps {content:b}
    updateStep PUT /steps/a b
    removeStep DELETE /steps/a
  `,
  TaskClient: `
    createTask POST /tasks/create a
    createTasks POST /tasks/creates a
    modifyTask POST /tasks/a/modify b
    increaseTaskMultipleValues POST /tasks/a/multiple/increase b
    decreaseTaskMultipleValues POST /tasks/a/multiple/decrease b
    modifyTaskMultipleValues POST /tasks/a/multiple/full b
    deleteTask DELETE /tasks/a
    restoreTask PUT /tasks/a/restore
    finishTask PUT /tasks/a/finish
    finishTasks POST /tasks/finish a
    addParentTasks POST /tasks/a/parents {parent_ids:b,previous_ids:c}
    removeParentTasks DELETE /tasks/a/parents {parent_ids:b}
    orderTask POST /tasks/a/order {id:b,previous_id:c}
  `,
  TaskQueryClient: `
    loadTask GET /tasks/a
    loadTaskTree GET /tasks/a/tree
    loadTaskPath GET /tasks/a/path
    loadTasks POST /tasks a
    loadTaskTrees POST /tasks/tree a
    loadTaskPaths POST /tasks/path a
    loadTaskParents GET /tasks/a/parents
    loadTaskCompareTree GET /tasks/a/compare_tree
    loadCriteriaTaskList POST /enterprises/a/tasks/list b
  `,
  TaskTeamClient: `
    loadTasksStatisticsNumsInTeam POST /enterprises/a/tasks/team/statistic/nums b
    loadTodoTasksByUserIdInTeam POST /enterprises/a/tasks/team/table b
    loadIntervalRootedTodoTasksInTeam POST /enterprises/a/tasks/team/gantt b
    loadWorkHoursByUserIds POST /enterprises/a/tasks/team/work_hours b
    loadWorkHoursUnset POST /enterprises/a/tasks/team/work_hours/unset b
  `,
  TaskTemplateClient: `
    createTemplate POST /templates a
    updateTemplate POST /templates/a b
    getTemplateFiles GET /templates/a/files
    getTaskTemplateList GET /enterprises/a/templates/b/before/c
    searchTaskTemplateList POST /enterprises/a/search/templates {term:b,start:c,count:d}
    deleteTaskTemplate DELETE /templates/a
    getTaskTemplate GET /templates/a
  `,
  TaskWatchClient: `
    loadTaskWatches GET /watches/a
    watchTask PUT /tasks/a/watch/b
    unwatchTask DELETE /tasks/a/watch/b
  `,
};

/** Routes that do more with their arguments than sending them have their own test below. */
const special = /EmojiImageUrl$|^channelPinned$|^uploadFile$|^getImages(Nearby|Before|After)$/;

async function requestOf(call: () => unknown): Promise<string> {
  let request = "";
  jest.mocked(sendRequest).mockImplementation(async (url: string, { method, body }: HttpRequest) => {
    const path = url.replace("https://host/api/v1", "").replace("https://host", "..");
    const text = typeof body === "string" ? ` ${body.replace(/"/g, "")}` : "";
    request = `${method.toUpperCase()} ${path}${text}`;
    return { ok: true, headers: {}, text: "null", urls: [url] };
  });
  await call();
  return request;
}

beforeAll(() => {
  jest.spyOn(Date, "now").mockReturnValue(0);
  Client1.setUrl("https://host");
});

test.each(Object.keys(requests))("the requests of %s", async (family) => {
  const sent: string[] = [];
  for (const [name, route] of Object.entries(families[family]!)) {
    if (!special.test(name)) sent.push(`${name} ${await requestOf(() => route("a", "b", "c", "d"))}`);
  }
  expect(sent).toEqual(requests[family]!.trim().split(/\n\s*/));
});

test.each([
  ["GET /users", () => account.UserClient.getUserBySession()],
  [
    "POST /users/login {device_id:,phone:1,password:p,auto_login:true}",
    () => account.UserClient.login("1", "p"),
  ],
  [
    "PUT /users/device/inactivity {device_id:d}",
    () => account.UserClient.updateUserDeviceActivity(false, "d"),
  ],
  ["GET /enterprises/e/departments/0/tree", () => organisation.DepartmentClient.getDepartmentTree("e")],
  ["PUT /departments/7 {name:n}", () => organisation.DepartmentClient.modifyDepartment({ name: "n" }, 7)],
  [
    "PUT /enterprises/e/staffs/7/single {}",
    () => organisation.StaffClient.modifySingleStaff("e", 7, {}, false),
  ],
  ["GET /channels/c/notices/0/before/20", () => work.NoticeClient.getNoticesInChannel("c", 20)],
  ["GET /enterprises/e/reports/all/0/before/30", () => Client1.getOverviewChannelReportList("e", 0)],
  ["GET /enterprises/e/channels/c/goal_value", () => Client1.loadTaskGoalValues("e", "c")],
  ["DELETE /channels/c/pinned", () => ChannelClient.channelPinned("c", "delete")],
  ["GET /channels/c/images/7/before/3/after/4", () => FileClient.getImagesNearby("c", 7, -3, 4)],
  ["GET /channels/c/images/7/before/3", () => FileClient.getImagesBefore("c", 7, -3)],
  ["GET /channels/c/images/7/after/3", () => FileClient.getImagesAfter("c", 7, -3)],
  ["POST /files", () => FileClient.uploadFile(new FormData())],
])("%s", async (request, call) => {
  expect(await requestOf(call)).toBe(request);
});

test("whatever a user typed cannot change the route", async () => {
  expect(await requestOf(() => account.UserClient.isSigned("1/../..?x=1#y"))).toBe(
    "GET /users/signed/1%2F..%2F..%3Fx%3D1%23y",
  );
  const { pathname } = new URL(
    `https://host${(await requestOf(() => account.UserClient.isSigned(".."))).slice(4)}`,
  );
  expect(pathname).toMatch(/^\/users\/signed\/.+/);
  expect(await requestOf(() => Client1.searchIndustries("a&b #.. 业"))).toBe(
    "GET /resources/industries/3?term=a%26b%20%23..%20%E4%B8%9A",
  );
});

test("pictures of emoji", () => {
  expect([
    Client1.getCustomEmojiImageUrl("e"),
    Client1.getSystemEmojiImageUrl("smile"),
    Client1.getCommonSystemEmojiImageUrl("wave.gif"),
  ]).toEqual([
    "https://host/api/v1/emoji/e/image",
    "https://host/static/emoji/smile.png",
    "https://host/static/emoji/wave.gif",
  ]);
});
