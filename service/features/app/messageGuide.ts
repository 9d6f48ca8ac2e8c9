import { FONTS } from '../share/drawing'

const guides: Readonly<Record<string, { phone: string; steps: readonly string[] }>> = {
  huawei: {
    phone: '华为手机',
    steps: [
      '打开“设置”，进入“应用和服务”',
      '选择“应用启动管理”',
      '找到本应用，关闭“自动管理”',
      '打开“允许自启动”和“允许后台活动”',
    ],
  },
  vivo: {
    phone: 'vivo手机',
    steps: ['打开“设置”，进入“电池”', '选择“后台耗电管理”', '找到本应用', '选择“允许后台高耗电”'],
  },
  oppo: {
    phone: 'OPPO手机',
    steps: [
      '打开“设置”，进入“应用管理”',
      '找到本应用，选择“耗电管理”',
      '打开“允许应用自启动”',
      '打开“允许完全后台行为”',
    ],
  },
  xiaomi: {
    phone: '小米手机',
    steps: ['打开“设置”，进入“应用设置”', '找到本应用，打开“自启动”', '选择“省电策略”', '选择“无限制”'],
  },
}

/** Draws how to let the app's notifications through on the phones of a maker; null for an unknown maker. */
export function drawMessageGuide(maker: string): string | null {
  const guide = Object.hasOwn(guides, maker) ? guides[maker] : undefined
  if (!guide) return null
  const step = (text: string, index: number) => {
    const y = 110 + index * 96
    return (
      `<rect x="16" y="${y}" width="343" height="76" rx="14" fill="#F7F7F7"/>` +
      `<circle cx="48" cy="${y + 38}" r="16" fill="#FF4DA6"/><text x="48" y="${y + 44}" text-anchor="middle" font-size="16" font-weight="700" fill="#fff">${index + 1}</text>` +
      `<text x="78" y="${y + 44}" font-size="15" fill="#333">${text}</text>`
    )
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 375 540" width="750" height="1080"><rect width="375" height="540" fill="#fff"/><g font-family="${FONTS}"><text x="16" y="48" font-size="20" font-weight="700" fill="#333">${guide.phone}及时收消息</text><text x="16" y="78" font-size="13" fill="#666">系统为了省电会关闭后台应用，按下面四步设置即可</text>${guide.steps.map(step).join('')}</g></svg>`
}
