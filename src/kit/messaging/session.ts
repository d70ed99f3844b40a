import { takeChanges } from './changes'
import { SendMessageFailedType, SessionError } from './codes'
import { openConnection } from './connection'
import type { Database } from './database'
import type { Lists } from './listStore'
import { openMessages } from './messageStore'
import type { Config, Phone, Raise } from './phone'
import { Refusal, type ServerFrame } from './protocol'
import type { Conversation, Message } from './records'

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
  /** The server has ended the session. */
  end: () => void
}

/** Everything of one user, from his sign-in to his sign-out. */
export function openSession(options: SessionOptions) {
  const { phone, config, raise, userID, token, database, lists, end } = options
  const messages = openMessages(database, userID)
  /** Messages that the app knows as not sent. */
  const unsent = new Set<string>()
  /** Those of them that are on their way. */
  const sending = new Set<string>()
  /** Conversations that the user has opened but that have no message yet. */
  const opened = new Map<string, Conversation>()
  let firstLoad: 'ahead' | 'running' | 'over' = lists.get('progress', 'own') ? 'over' : 'ahead'
  let totalUnread: number | undefined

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
    return { userID, token, platform, device: phone.device(), ...lists.get('progress', 'own') }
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
      lists.restart(snapshot)
      lists.put('progress', { world, position })
      firstLoad = 'over'
      raise('onSyncServerFinish', undefined)
    } else if ('welcome' in frame) {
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
    unsent,
    sending,
    opened,
    server: openConnection(() => phone.dial(config.ws_addr), { introduce, hear, lost }),

    totalUnread: () =>
      lists
        .all('conversations')
        .reduce((total, { recvMsgOpt, unreadCount }) => total + (recvMsgOpt ? 0 : unreadCount), 0),

    /** Whether a message that comes from the server is one that was sent from here. */
    acknowledge(message: Message) {
      if (!unsent.delete(message.clientMsgID)) return false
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
      }
      if (added.length) raise('onNewConversation', added)
      if (known.length) raise('onConversationChanged', known)
      const total = session.totalUnread()
      if (total !== totalUnread) raise('onTotalUnreadMessageCountChanged', total)
      totalUnread = total
    },

    close() {
      answerLogin?.(new Refusal(SendMessageFailedType.Unknown, '已退出登录'))
      session.server.close()
      database.close()
    },
  }

  return session
}
export type Session = ReturnType<typeof openSession>
