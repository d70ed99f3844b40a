/*
 * Supplies the news articles, file collections and manuals that the news answers list and open.
 * Articles are dealt out over the columns of subjects in turn, with a random title from the column
 * and a text built by body. Publishing times are counted back from world.now() by position, so the
 * lists are in order of time as built and need no sorting. The view counts of articles and manuals
 * are raised later on these same records.
 */
import type { NewsDetail, NewsItem } from '@/features/news/records'
import { DAY, defineRecords, HOUR, timeText } from '../machinery/world'

export interface Article extends NewsDetail, Omit<NewsItem, 'id' | 'title' | 'publishTime'> {
  /**
   * A key of subjects; the lists of a column are chosen by it.
   */
  fenLei: string
}

/** What is written about, by the columns of the news tab and of the tobacco offices. */
const subjects: Record<string, string[]> = {
  政法动态: [
    '全州政法工作会议召开，部署年度重点任务',
    '松岭县开展矛盾纠纷集中排查化解',
    '政法干警走进校园讲授法治第一课',
  ],
  三大建设: ['综治中心规范化建设现场推进会在云溪乡举行', '“一站式”矛盾纠纷化解平台上线试运行'],
  权威发布: ['关于依法严厉打击电信网络诈骗犯罪的通告', '关于加强流动人口服务管理的公告'],
  工作要闻: ['州委政法委领导到基层调研网格化管理', '平安建设考评结果公布，四个乡镇获评优秀'],
  视频新闻: ['短片：网格员的一天'],
  通知公告: ['关于汛期安全防范工作的通知', '关于组织开展网格员业务培训的通知', '国庆期间值班安排'],
  政务公开: ['综治中心办事指南及联系方式公开'],
  政策学习: ['一图读懂《信访工作条例》', '《中华人民共和国反有组织犯罪法》学习要点'],
  专项工作: ['预防未成年人溺水专项行动启动', '易肇事肇祸人员排查管控专项工作阶段小结', '整治高额彩礼倡议书'],
  烟草资讯: ['烟草专卖局开展打假打私专项行动', '零售户诚信经营座谈会召开'],
  政策法规: ['《烟草专卖许可证管理办法》要点', '电子烟管理有关规定问答'],
}

/**
 * The title is the one part that differs; the paragraphs are the same for each article.
 */
const body = (title: string) =>
  `<h2>${title}</h2><p>本报讯　为进一步夯实平安建设基础，各级综治中心、村（社区）和网格员队伍上下联动，把工作做到群众家门口。</p><p><strong>一、坚持预防在先。</strong>网格员每日巡查走访，第一时间发现问题、就地处置。</p><p><strong>二、坚持协同联动。</strong>公安、司法、民政等单位进驻中心，群众反映事项“一个窗口受理、一条流程办结”。</p><p>下一步，将持续抓好跟踪回访，确保件件有落实、事事有回音。</p>`

/** The news of all columns, the newest first. */
export const articles = defineRecords('articles', (world, random) => {
  const columns = Object.keys(subjects)
  return Array.from({ length: 150 }, (_, index): Article => {
    // Goes round the eleven columns: index 12 falls on the second. With 150 articles the first
    // seven columns get 14 each and the other four 13.
    const fenLei = columns[index % columns.length]!
    const title = random.pick(subjects[fenLei]!)
    // Each step of 7 hours is wider than the random 1 to 6, so times cannot overlap: the first
    // article is 1 to 6 hours old, the second 8 to 13.
    return {
      id: `news-${index + 1}`,
      fenLei,
      title,
      summary: `${title}。各单位迅速行动、压实责任，推动各项措施落到实处。`,
      publishTime: timeText(world.now() - (index * 7 + random.int(1, 6)) * HOUR),
      suoLueTu: random.chance(0.8) ? `picture-${random.int(1, 60)}` : '',
      weixinmpUrl: fenLei === '视频新闻' ? 'https://news.example.org/video' : '',
      content: body(title),
      viewNum: random.int(20, 900),
      organizationName: '中共州委政法委员会',
      writer: '宣传科',
      publisher: '州综治中心',
    }
  })
})

/**
 * The collections are 3, 43, 83 and 123 days old. They share the same two file ids; just the file
 * names follow the title.
 */
export const assemblyFiles = defineRecords('assembly-files', (world) =>
  ['平安建设文件汇编', '矛盾纠纷调解案例汇编', '网格化服务管理制度汇编', '综治中心建设标准汇编'].map(
    (title, index) => ({
      id: `assembly-${index + 1}`,
      title,
      createdDate: timeText(world.now() - (index * 40 + 3) * DAY),
      otherFilesList: [
        { fileId: 'document-notice', fileName: `${title}.pdf` },
        { fileId: 'document-plan', fileName: `${title}（附件）.docx` },
      ],
    }),
  ),
)

/**
 * Starts at the present and goes back 9 days per manual, to 36 days for the fifth.
 */
export const manuals = defineRecords('manuals', (world) =>
  ['如何上报案事件', '如何登记矛盾纠纷', '如何切换单位', '忘记密码怎么办', '没有信号时怎么办'].map(
    (title, index) => ({
      id: `manual-${index + 1}`,
      title,
      publishOrgName: '州综治中心',
      publishTime: timeText(world.now() - index * 9 * DAY),
      content: `<h3>${title}</h3><p>打开首页，点击对应的图标，按提示逐项填写后提交即可。填写到一半时关闭应用，内容也不会丢失。</p>`,
      viewNum: 20 + index,
    }),
  ),
)
