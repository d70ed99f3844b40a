/*
 * Holds the fixed choice lists that the dictionary calls hand out by subject id. Each list is
 * written as one text with spaces between its entries, and a code is nothing but the position of
 * its entry. Adding at the end is therefore harmless to existing codes, while inserting or
 * reordering changes what stored codes mean.
 */
import type { DictItem } from '@/backend/records'

/** Entries in their order, with codes that count from 1 in the given number of digits. */
const entries = (texts: string, digits = 1): DictItem[] =>
  texts.split(' ').map((text, index) => ({ innerId: String(index + 1).padStart(digits, '0'), text }))

/**
 * One array serves two subjects below, so a change made to it in place would show in both.
 */
const reasons = entries('探亲访友 务工 经商 旅游 就医 求学 其他')

/**
 * With two digits the first nation is '01' and the tenth '10'; with one digit the second gender is
 * '2'. Padding never cuts, so a longer list simply gets longer codes.
 */
export const dictionaries: Record<string, DictItem[]> = {
  dict_gender: entries('男 女'),
  dict_nation: entries(
    '汉族 蒙古族 回族 藏族 维吾尔族 苗族 彝族 壮族 布依族 朝鲜族 满族 侗族 瑶族 白族 土家族 哈尼族 哈萨克族 傣族 黎族 傈僳族 佤族 畲族 高山族 拉祜族 水族 东乡族 纳西族 景颇族 柯尔克孜族 土族 达斡尔族 仫佬族 羌族 布朗族 撒拉族 毛南族 仡佬族 锡伯族 阿昌族 普米族 塔吉克族 怒族 乌孜别克族 俄罗斯族 鄂温克族 德昂族 保安族 裕固族 京族 塔塔尔族 独龙族 鄂伦春族 赫哲族 门巴族 珞巴族 基诺族',
    2,
  ),
  dict_education: entries('小学 初中 高中 中专 大专 本科 硕士研究生 博士研究生 其他'),
  dict_zhengzhi_mm: entries('中共党员 中共预备党员 共青团员 民主党派成员 无党派人士 群众'),
  certificate_type: entries('身份证 工商营业执照 组织机构代码证 护照 军官证 港澳居民来往内地通行证 其他'),
  mediate_type: entries(
    '婚姻家庭纠纷 邻里纠纷 房屋宅基地纠纷 山林土地纠纷 合同纠纷 生产经营纠纷 损害赔偿纠纷 劳动争议纠纷 征地拆迁纠纷 环境污染纠纷 物业管理纠纷 道路交通事故纠纷 医疗纠纷 消费纠纷 其他纠纷',
    2,
  ),
  mediate_result: entries('当场履行 限期履行 分期履行 其他方式'),
  case_type: entries('治安寻衅滋事 打架斗殴 故意伤害', 2),
  event_report_type: entries(
    '治安隐患 矛盾纠纷隐患 消防隐患 交通安全隐患 生产安全隐患 自然灾害 环境卫生 食品药品安全 公共设施损坏 电信网络诈骗 涉毒线索 其他',
    2,
  ),
  dict_anshijian_jb: entries('特别重大 重大 较大 一般', 2),
  dict_anshijian_jjcd: entries('非紧急类 紧急类 特急类', 2),
  volunteer_server_type: entries('治安巡逻 纠纷调解 法治宣传 环境整治 敬老助残 应急救援 文明劝导 其他', 2),

  enterprise_type: entries('宾馆 学校 集贸市场 KTV 酒吧 网吧 餐饮店 医院 加油站 出租房 其他', 2),
  wr_key_person_type: entries(
    '刑满释放人员 社区矫正对象 戒毒康复人员 严重精神障碍患者 信访人员 重点青少年 其他',
    2,
  ),
  tobacco_event_report_type: entries('无证经营 销售假烟 销售走私烟 非法运输烟草', 2),
  office_check_point_type: entries('固定执勤点 流动执勤点 抵边警务室', 2),
  public_check_point_type: entries('村级卡点 道路卡点 渡口卡点', 2),
  dict_reason_type: reasons,
  dict_reason_type_office: reasons,
  dict_broken_type: entries('自然损坏 人为损坏 其他'),
  dict_international: entries('中国 其他国家 无国籍'),
}
