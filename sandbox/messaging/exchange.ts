/*
 * Prepares a short scripted group chat for the sandbox, as a list of functions that each return
 * the content of one message. A function gets the message before it and the leader's profile, so
 * the mention and the closing quote can embed what they answer. The village, its map link and the
 * notice are looked up once, when the list is made, and shared by the functions that need them.
 */
import { addressOf } from '@/backend/client'
import { MessageType } from '@/kit/messaging/codes'
import { quoted } from '@/kit/messaging/protocol'
import type { Message, PublicInfo } from '@/kit/messaging/records'
import { documents } from '../files/documents'
import { pointOf } from '../map/places'
import { regionTree } from '../prefecture/regions'
import type { World } from '../machinery/world'

/** Where the server keeps one of the sandbox's files. */
export const fileAt = (id: string) => addressOf('IMServer', `/third/files/${id}`)

/** A report from outdoors with what belongs to it; each message knows the one before it, and who leads the group. */
export function reports(world: World): ((earlier: Message, leader: PublicInfo) => Partial<Message>)[] {
  // The tree must be at least three levels deep along its first branch; otherwise this fails
  // before there is a single message.
  const village = regionTree(world).children[0]!.children[0]!.children[0]!
  const { lat, lng } = pointOf(world, village.id)
  // The marker wants longitude before latitude, while latng in the description below has latitude
  // first.
  const map = new URLSearchParams({ size: '600*300', markers: `mid,,:${lng},${lat}` })
  // The file message takes name and size from this entry and its link from the same key. Blob
  // measures bytes, so a Chinese character in a text body counts as three.
  const notice = documents['document-notice']!
  return [
    () => ({ content: '河边步道的护栏松了，我在现场。' }),
    () => ({
      contentType: MessageType.PICTUREMESSAGE,
      pictureElem: { sourcePicture: { url: fileAt('picture-7'), width: 800, height: 600 } },
    }),
    () => ({
      contentType: MessageType.LOCATIONMESSAGE,
      locationElem: {
        longitude: lng,
        latitude: lat,
        description: JSON.stringify({
          name: `${village.name}村委会`,
          addr: village.name,
          latng: `${lat},${lng}`,
          url: `${addressOf('Map', '/v3/staticmap')}?${map}`,
        }),
      },
    }),
    (earlier, { userID, nickname }) => ({
      contentType: MessageType.ATTEXTMESSAGE,
      atElem: {
        text: `@${userID} 请安排人去加固[期待]`,
        atUserList: [userID],
        atUsersInfo: [{ atUserID: userID, groupNickname: nickname }],
        quoteMessage: JSON.stringify(quoted(earlier)),
      },
    }),
    () => ({
      contentType: MessageType.FILEMESSAGE,
      fileElem: {
        fileName: notice.fileName,
        fileSize: new Blob([notice.body()]).size,
        sourceUrl: fileAt('document-notice'),
      },
    }),
    (earlier) => ({
      contentType: MessageType.QUOTEMESSAGE,
      quoteElem: { text: '收到，按通知要求下午去加固。', quoteMessage: quoted(earlier) },
    }),
  ]
}
