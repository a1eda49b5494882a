/**
 * Pairs seven banks with five branches each and adds three special entries.
 */
const names = ['中国工商银行', '中国农业银行', '中国建设银行', '中国银行', '交通银行', '招商银行', '浙商银行']
const branches = ['杭州西湖支行', '宁波海曙支行', '南京秦淮支行', '苏州工业园区支行', '成都锦江支行']

/**
 * Generated ids run from 101 to 705, so 801 to 803 can't clash with them.
 */
export const banks: { id: string; bankName: string; bankCode?: string }[] = [
  ...names.flatMap((bank, b) =>
    branches.map((branch, i) => ({
      id: `${b + 1}0${i + 1}`,
      bankName: `${bank}${branch}`,
      bankCode: `10${b + 2}331000${String(110 + i * 12)}`,
    })),
  ),
  // two banks with the same name, and one without a code
  { id: '801', bankName: '农村商业银行城关支行', bankCode: '402331000516' },
  { id: '802', bankName: '农村商业银行城关支行', bankCode: '402332000724' },
  { id: '803', bankName: '民泰村镇银行营业部' },
]
