import { modal } from '@/kit/dialogs'
import { goBack } from '@/kit/pages'
import { useSubmit } from '@/ui/useSubmit'
import { officialDocApi } from './api'
import type { ArchiveOpForm } from './records'

/** Files a document away, once the user has confirmed it; `isOver` tells whether a colleague has done so. */
export function useArchive(body: () => ArchiveOpForm, isOver: () => Promise<boolean>) {
  const { submit, busy } = useSubmit({
    mask: '提交中...',
    send: () => officialDocApi.handleArchive(body()),
    success: { modal: '归档成功', confirm: '知道了' },
    then: () => goBack(),
    refusal: '提交失败:',
    isOver,
  })
  const archive = async () => (await modal('请确认是否进行归档操作')) && submit()
  return { archive, busy }
}
