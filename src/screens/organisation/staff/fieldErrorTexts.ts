/** Messages for values of a staff record that the service refuses, by the id of the error. */
export const fieldErrorTexts: Record<string, string | undefined> = {
  invalid_username: "姓名长度不能超过32个字",
  invalid_nickname: "花名长度为2-32个字，请重新输入",
  invalid_sex: "请选择性别",
  invalid_email: "邮箱格式不正确",
  invalid_land_line: "座机格式不正确",
  invalid_no: "工号长度为0-8，请重新输入",
  invalid_avatar_id: "头像上传失败，请重新选择头像",
  invalid_department_id: "选择部门失败，请重新选择",
  invalid_department_role: "请重新设置部门角色",
  invalid_department_name: "部门名称设置有误，请输入名称如：市场部",
  invalid_duty: "部门职位设置失败，字数限制为2-32个字",
};

/** Messages for invitations that the service refuses, by the id of the error. */
export const inviteErrorTexts: typeof fieldErrorTexts = {
  invalid_authority: "你没有邀请成员的权限哦",
  existed_staff: "该员工已经存在",
};
