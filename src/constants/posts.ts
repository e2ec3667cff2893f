/** Prefixes of post types, which distinguish system posts from messages that members write. */
export const TypePrefix = { SYSTEM: "system_", CUSTOM: "custom_" } as const;

export const Status = {
  NORMAL: "Normal",
  RECALL: "Recall",
  DELETED: "Deleted",
  INIT: "Init",
  SEND_FAIL: "SendFail",
} as const;

/** The values of a post's `type`, as the service sends them. */
export const Types = {
  SystemCreateChannel: "system_create_channel",
  SystemAddToChannel: "system_add_to_channel",
  SystemRemoveFromChannel: "system_remove_from_channel",
  SystemBeginAtChannel: "system_begin_at_channel",
  SystemEndAtChannel: "system_end_at_channel",
  SystemFinishChannel: "system_finish_channel",
  SystemReopenChannel: "system_reopen_channel",
  SystemPatchChannel: "system_patch_channel",
  SystemTimeAtChannel: "system_time_at_channel",
  SystemChangeChannelAdmin: "system_change_channel_admin",
  SystemPriorityChannel: "system_priority_channel",
  SystemProgressChannel: "system_progress_channel",
  SystemUpdateStepStatus: "system_update_step_status",
  SystemDeleteStep: "system_delete_step",
  SystemUpdateRisky: "system_update_ch_risky",
  SystemUpdateGoalValue: "system_update_ch_goal_value",
  SystemRemoveGoal: "system_remove_ch_goal",
  SystemUpdateCustomStatus: "system_update_ch_custom_status",
  CustomGeneric: "custom_generic",
  CustomFile: "custom_file",
  CustomCombine: "custom_combine",
  CustomNotice: "custom_notice",
  CustomNoticeSending: "custom_notice_sending",
  CustomReport: "custom_report",
  CustomPrivate: "custom_private",
  CustomInviteSuccess: "custom_invite_success",
  CustomInviteConfirm: "custom_invite_confirm",
  CustomInviteCancel: "custom_invite_cancel",
  CustomInviteAccept: "custom_invite_accept",
  CustomInviteReject: "custom_invite_reject",
  CustomDepartmentCreated: "custom_department_created",
  CustomStaffsRemoved: "custom_staffs_removed",
  CustomEnterpriseRemoved: "custom_enterprise_removed",
  CustomFeedback: "custom_feedback",
  CustomFeedbackComment: "custom_feedback_comment",
  CustomViewAdmin: "custom_view_admin",
  CustomPromotion: "custom_promotion",
  ViewChannelMember: "view_channel_member",
  SystemEphemeral: "system_ephemeral",
  SystemDelayChannel: "system_delay_channel",
  SystemDeletedTask: "system_deleted_task",
  SystemRestoreTask: "system_restore_task",
  SystemCreateObjective: "system_create_objective",
  SystemUpdateTaskAmount: "system_obj_aggregate_task",
  SystemDeleteTaskForRelationship: "system_delete_rooted_task",
  SystemUpdateObjectiveInitCount: "system_obj_update_init",
  SystemUpdateObjectivePlanCount: "system_obj_update_plan",
  SystemUpdateObjectiveFinishedCount: "system_obj_update_finished",
  SystemUpdateObjectiveUnit: "system_obj_update_unit",
  SystemAddObjectiveEpression: "system_obj_add_calc_expr",
  SystemUpdateObjectiveEpression: "system_obj_update_calc_expr",
  SystemObjectiveFinishedEpressionFailed: "system_obj_calc_finished_failed",
  SystemObjectiveTime: "system_begin_end_at_objective",
  SystemResetObjectivePlan: "system_objective_plan_reset",
  SystemChangeObjectiveAdmin: "system_change_objective_admin",
  SystemDeleteTaskAssociatedWithObjective: "system_obj_delete_task",
  SystemAddTaskAssociatedWithObjective: "system_obj_add_task",
  SystemDeleteObjective: "system_obj_delete",
} as const;

/** Whether several posts are forwarded one by one or combined into one post. */
export const ForwardModes = { Each: "Each", Combine: "Combine" } as const;

/** After this many failures, or one permanent refusal of its file, a post cannot be sent again, only deleted. */
export const MaxRetry = 3;

/** The text shown in place of a post that this version of the app cannot display. */
export const OldVersionTip = {
  id: "mobile.post_message.tip.old_version",
  defaultMessage: "当前手机版本过低无法查看，请前往网页版查看",
} as const;
