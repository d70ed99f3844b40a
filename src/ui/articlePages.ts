import { defineComponent, h } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'

/** An article as the backends' editors store it. */
export interface Article {
  id: string
  title: string
  publishTime: string
  content: string
  /** How often it was read, where the backend counts. */
  viewNum?: number
}

export interface ArticleSource {
  read: (query: { id: string }) => Promise<ReplyEnvelope<Article>>
  /** The page's address in the usage log; without it nobody counts who reads here. */
  usage?: string
}

/** A route's page for one article, which the backend knows by its id. */
export const articlePage = (source: ArticleSource) => async () => {
  const { default: Page } = await import('./ArticlePage.vue')
  const page = defineComponent({
    props: { id: String, pageTitle: String },
    setup: (query) => () => h(Page, { ...query, source }),
  })
  return { default: page }
}

/** The same for an article that stands on the web. */
export const webArticlePage = (source: ArticleSource) => async () => {
  const { default: Page } = await import('./WebArticlePage.vue')
  const page = defineComponent({
    props: { id: String, wxUrl: String, pageTitle: String },
    setup: (query) => () => h(Page, { ...query, source }),
  })
  return { default: page }
}
