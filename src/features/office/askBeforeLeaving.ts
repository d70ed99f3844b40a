import { modal } from '@/kit/dialogs'
import { goBack, onBackPress, usePage } from '@/kit/pages'
import { losesDraft } from '@/ui/written'

/** For a long form: whoever goes back with something written in it says first that he can do without it. */
export function askBeforeLeaving() {
  const { page } = usePage()
  async function leave() {
    const isSure = await modal({
      content: '您填写的内容还没有发送，返回后将不再保留',
      confirm: '返回',
      cancel: '继续填写',
      danger: true,
    })
    if (isSure) goBack()
  }
  onBackPress(() => {
    const asks = losesDraft(page)
    if (asks) void leave()
    return asks
  })
}
