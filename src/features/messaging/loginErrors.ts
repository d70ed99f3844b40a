/**
 * Maps the codes of a failed messaging sign-in to texts for the user; a missing error or code
 * counts as 0, which has no entry and so gets the general text, as unlisted codes do.
 */
const texts: Record<number, string> = {
  10003: '验证码发送失败',
  20001: '账号已注册',
  20002: '验证码的发送频率太快了！',
  20003: '邀请码错误',
  20004: 'IP已被限制',
  30001: '验证码错误',
  30002: '验证码已过期',
  30003: '邀请码已被使用',
  30004: '邀请码不存在',
  40001: '账号未注册',
  40002: '密码错误',
  40003: 'IP已被限制',
  40004: 'IP已被限制',
  40005: '账号已被封禁',
  50001: 'token已过期',
  50002: 'token格式错误',
  50003: 'token不存在',
  50004: '未知token错误',
  50005: 'token创建失败',
}

/** Words a failed messaging sign-in for the user. */
export const checkLoginError = (error?: { errCode?: number }) => texts[error?.errCode ?? 0] ?? '操作失败'
