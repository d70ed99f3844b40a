import type { Random } from './random'

const families = [...'王李张刘陈杨赵黄周吴徐孙马朱胡郭何林罗高']
const given = ['建国', '小兰', '志远', '丽华', '秀英', '海燕', '玉梅', '桂芳', '文斌', '春花', '晓东', '大勇']

/** The name of somebody who lives in the prefecture. */
export const residentName = (random: Random) => random.pick(families) + random.pick(given)
