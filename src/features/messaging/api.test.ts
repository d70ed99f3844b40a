/*
 * Checks how the messaging services' requests are built and their replies read. The first two
 * tests replace `fetch` and look at tokens, operation ids and failures; the last one talks to the
 * sandbox and follows a user from offline to online.
 */
import { expect, test, vi } from 'vitest'
import { storage } from '@/kit/storage'
import { signIn, startWorld } from '@test/app'
import { imIdOf, startMessaging } from '@test/messaging'
import { userByRole } from '@sandbox/prefecture/users'
import { imBusinessApi, imServerApi } from './api'

/**
 * Answers requests with the given replies in turn, then with a bare success, and returns a list
 * that fills up as requests are sent.
 */
function answering(...replies: object[]) {
  const sent: { token: string | null; operationID: string }[] = []
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    const { operationID } = JSON.parse(options.body as string) as { operationID: string }
    sent.push({ token: new Headers(options.headers).get('token'), operationID })
    return Response.json(replies.shift() ?? { errCode: 0 }, url ? {} : {})
  })
  return sent
}

test('a reply is its data, or its failure', async () => {
  // Success may be told by `errCode` or by `code`, and missing data reads as `{}`. A failure
  // rejects with the whole reply.
  answering({ errCode: 0, data: { invitation: {} } }, { code: 0 }, { errCode: 1001 })
  expect(await imServerApi.getRtcInvitaion()).toEqual({ invitation: {} })
  expect(await imServerApi.getRtcInvitaion()).toEqual({})
  await expect(imServerApi.getRtcInvitaion()).rejects.toEqual({ errCode: 1001 })
})

test('each service gets its own token', async () => {
  const sent = answering()
  storage.set('IMToken', 'messaging')
  await imServerApi.getAllTags()
  await imBusinessApi.businessGetUserInfo('im-1')
  storage.set('BusinessToken', 'business')
  await imBusinessApi.businessGetUserInfo('im-1')
  await imBusinessApi.getAppConfigFromSvr()
  // The business service borrows the messaging token until it has its own. The configuration is
  // asked for without the header, hence `null`.
  expect(sent.map(({ token }) => token)).toEqual(['messaging', 'messaging', 'business', null])
  expect(sent[0]!.operationID).toMatch(/^[\da-f-]{36}$/)
  // Milliseconds since 1970, which have 13 digits.
  expect(sent[1]!.operationID).toMatch(/^\d{13}$/)
})

test('the services know who is online and find colleagues', async () => {
  const world = startWorld()
  const user = signIn(world, 'wg_01')
  expect(await imBusinessApi.getAppConfigFromSvr()).toEqual({ allowSendMsgNotFriend: 1 })
  expect(await imServerApi.getOnlineStateFromSvr(imIdOf(user))).toMatchObject([{ status: 'offline' }])
  await startMessaging(world, user)
  expect(await imServerApi.getOnlineStateFromSvr(imIdOf(user))).toMatchObject([
    { status: 'online', detailPlatformStatus: [{ platform: 'Android', status: 'online' }] },
  ])
  const { account, name } = userByRole(world, 'wg_02')
  expect(await imBusinessApi.businessSearchUserInfo(account)).toMatchObject({
    totalNumber: 1,
    userFullInfoList: [{ nickname: name }],
  })
})
