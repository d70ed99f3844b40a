import { computed, ref } from 'vue'
import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { asPartOf, loose } from '@/backend/sendings'
import { modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { workReportApi } from '../api'
import type { ReportComment, WorkReport } from '../records'

/** What the backend writes for somebody without a unit. */
const NO_UNIT = '基层社会治理默认单位'
export const unitOf = ({ jcOrgName, fromDeptName }: WorkReport) =>
  jcOrgName || (fromDeptName && fromDeptName !== NO_UNIT ? fromDeptName : '')

export const isMine = (uid: string) => uid === me.workerId
/** Whoever works elsewhere now no longer deletes here what he wrote there. */
export const isMineHere = ({ reporterId, jcOrgId }: WorkReport) =>
  isMine(reporterId) && jcOrgId === me.org?.id

/** What readers do with the report that is shown now. What the backend refuses stays as it was. */
export function useReport(shown: () => WorkReport, deleted: () => unknown) {
  const { toast } = usePage()
  const busy = ref(false)

  /** One thing at a time; answers whether it was done. */
  async function done<Data>(
    send: () => Promise<ReplyEnvelope<Data>>,
    then: (data: Data) => void,
    refusal = '',
  ) {
    if (busy.value) return false
    busy.value = true
    try {
      const { code, desc, data } = await send()
      if (code === 0) then(data)
      else toast(refusal || desc)
      return code === 0
    } catch (error) {
      toast(failureText(error))
      return false
    } finally {
      busy.value = false
    }
  }

  const liked = computed(() => (shown().zans ?? []).some(({ fromUid }) => isMine(fromUid)))
  function like() {
    const report = shown()
    return done(
      () =>
        asPartOf(loose(liked.value), () => workReportApi.likeNice({ fromAvatarUrl: '', wrId: report.id })),
      (given) => {
        const others = (report.zans ?? []).filter(({ fromUid }) => !isMine(fromUid))
        if (liked.value) report.zansNum--
        // Without a like in the answer, this has taken back one that was given on another phone.
        else if (given) {
          others.push(given)
          report.zansNum++
          toast('赞赞赞！！')
        }
        report.zans = others
      },
    )
  }

  /** Says something to the report, or answers a comment on it. */
  const comment = (content: string, answered?: ReportComment) =>
    workReportApi.addComment({
      commentType: answered ? 1 : 0,
      commentsId: answered?.id ?? '',
      content,
      wrId: shown().id,
    })
  function commented(given: ReportComment) {
    const report = shown()
    // A second try may answer with what is shown already.
    if (report.comments?.some(({ id }) => id === given.id)) return
    report.comments = [...(report.comments ?? []), given]
    report.commentsNum++
  }

  async function withdraw({ id }: ReportComment) {
    if (!(await modal({ title: '删除提示', content: '请确认是否删除这一评论!', danger: true }))) return
    const report = shown()
    await done(
      () => workReportApi.delectComment({ id }),
      () => {
        report.comments = (report.comments ?? []).filter((other) => other.id !== id)
        report.commentsNum--
      },
    )
  }

  async function remove() {
    const isSure = await modal({ content: '是否删除该工作动态？', confirm: '删除', danger: true })
    if (isSure) await done(() => workReportApi.deleteWorkReport({ id: shown().id }), deleted, '删除失败')
  }

  return { busy, liked, like, comment, commented, withdraw, remove }
}
