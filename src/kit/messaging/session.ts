import { takeChanges } from './changes'
import { SendMessageFailedType, SessionError } from './codes'
import { openConnection } from './connection'
import type { Database } from './database'
import type { Lists } from './listStore'
import { openMessages } from './messageStore'
import type { Outbox } from './outbox'
import type { Config, Phone, Raise } from './phone'
import { Refusal, type ServerFrame } from './protocol'
import type { Conversation, Message } from './records'
import { discard } from './sending'

/** How long a sign-in waits for the server; on a weak signal the app then starts with what the phone holds. */
const LOGIN_TIME = 3000

interface SessionOptions {
  phone: Phone
  config: Config
  raise: Raise
  userID: string
  token: string
  database: Database
  lists: Lists
  outbox: Outbox
  /** The server has ended the session. */
  end: () => void
}

/** Everything of one user, from his sign-in to his sign-out. */
export function openSession(options: SessionOptions) {
  const { phone, config, raise, userID, token, database, lists, outbox, end } = options
  const messages = openMessages(database, userID)
  /** Ends the sending of messages that are on their way, by their id. */
  const cancelling = new Map<string, AbortController>()
  /** The last files on their way, by conversation. */
  const uploads = new Map<string, Promise<void>>()
  /** Conversations that the user has opened but that are not in his list. */
  const opened = new Map<string, Conversation>()
  let firstLoad: 'ahead' | 'running' | 'over' = lists.get('progress', 'own') ? 'over' : 'ahead'
  let totalUnread: number | undefined
  let isClosed = false
  let hasConnected = false

  let answerLogin: ((refusal?: Refusal) => void) | undefined
  const login = new Promise<void>((resolve, reject) => {
    answerLogin = (refusal) => {
      answerLogin = undefined
      if (refusal) reject(refusal)
      else resolve()
    }
    setTimeout(() => answerLogin?.(), LOGIN_TIME)
  })

  function introduce() {
    raise('onConnecting', undefined)
    const { platform } = config
    const [device, isStart] = [phone.device(), !hasConnected]
    return { userID, token, platform, device, isStart, ...lists.get('progress', 'own') }
  }

  function hear(frame: ServerFrame) {
    if ('changes' in frame) {
      const { changes, position } = frame
      takeChanges(session, changes, position !== undefined)
      const progress = lists.get('progress', 'own')
      if (progress && position !== undefined) lists.put('progress', { ...progress, position })
    } else if ('beginning' in frame) {
      // Later ones go unnoticed: the app lays a mask over this one.
      if (firstLoad !== 'ahead') return
      firstLoad = 'running'
      raise('onSyncServerStart', undefined)
    } else if ('snapshot' in frame) {
      const { snapshot, world, position } = frame
      const { clock = 0 } = lists.get('progress', 'own') ?? {}
      lists.restart(snapshot)
      lists.put('progress', { world, position, clock })
      firstLoad = 'over'
      raise('onSyncServerFinish', undefined)
    } else if ('welcome' in frame) {
      const progress = lists.get('progress', 'own')
      if (progress) lists.put('progress', { ...progress, clock: frame.now - Date.now() })
      hasConnected = true
      raise('onConnectSuccess', undefined)
      answerLogin?.()
    } else if ('refused' in frame) {
      const isNew = Boolean(answerLogin)
      answerLogin?.(new Refusal(frame.refused, frame.reason))
      end()
      const event = frame.refused === SessionError.Displaced ? 'onKickedOffline' : 'onUserTokenExpired'
      if (!isNew) raise(event, undefined)
    }
  }

  function lost() {
    if (firstLoad === 'running') {
      firstLoad = 'over'
      raise('onSyncServerFailed', undefined)
    }
    raise('onConnectFailed', 0)
    answerLogin?.()
  }

  const session = {
    /** Fails only when the server refuses; without a connection the session goes on trying. */
    login,
    userID,
    token,
    config,
    phone,
    raise,
    lists,
    messages,
    outbox,
    cancelling,
    uploads,
    opened,
    server: openConnection(() => phone.dial(config.ws_addr), { introduce, hear, lost }),

    isClosed: () => isClosed,
    /** The time on the server, as far as the phone knows it. */
    now: () => Date.now() + (lists.get('progress', 'own')?.clock ?? 0),
    conversation: (id: string) => lists.get('conversations', id) ?? opened.get(id),

    totalUnread: () =>
      lists
        .all('conversations')
        .reduce((total, { recvMsgOpt, unreadCount }) => total + (recvMsgOpt ? 0 : unreadCount), 0),

    /** Whether a message that comes from the server is one that was sent from here. */
    acknowledge(message: Message) {
      const unsent = outbox.get(message.clientMsgID)
      if (!unsent) return false
      // Whoever is looking it up at this moment finds what has become of it.
      unsent.message = message
      discard(session, message.clientMsgID)
      raise('sendMessageSuccess', message)
      return true
    },

    /** Takes conversations in and tells the app. */
    showConversations(changed: Conversation[]) {
      const added: Conversation[] = []
      const known: Conversation[] = []
      for (const conversation of changed) {
        const isKnown = lists.get('conversations', conversation.conversationID)
        ;(isKnown ? known : added).push(conversation)
        lists.put('conversations', conversation)
        opened.delete(conversation.conversationID)
      }
      if (added.length) raise('onNewConversation', added)
      if (known.length) raise('onConversationChanged', known)
      const total = session.totalUnread()
      if (total !== totalUnread) raise('onTotalUnreadMessageCountChanged', total)
      totalUnread = total
    },

    close() {
      isClosed = true
      for (const cancel of cancelling.values()) cancel.abort()
      answerLogin?.(new Refusal(SendMessageFailedType.Unknown, '已退出登录'))
      session.server.close()
      database.close()
    },
  }

  return session
}
export type Session = ReturnType<typeof openSession>
