import { currentEdition } from '~/core/editions'
import type { AgreementLink } from '../agreements'

const body = `

根据《常见类型移动互联网应用程序必要个人信息范围规定》，本应用属于“即时通信类和网络直播类”。必要个人信息为：注册用户的移动电话号码，以及账号信息。

为了向您提供完整的服务，我们会在您使用相应功能时申请以下权限：位置、存储、相机、麦克风、电话号码、设备标识符、MAC地址、已安装应用列表和正在运行的进程。您可以拒绝其中任何一项，其他功能不受影响。

1. 设备标识符用于保障您的账号安全，识别异常登录；
2. 存储权限用于在您的设备上保存图片、语音等内容；
3. 相机和麦克风用于语音、视频通话，以及拍摄和发送图片。`

export function consentText(): string {
  const { welcome, company } = currentEdition().brand.texts
  return `亲爱的用户，${welcome}${company}（下称「我们」）非常重视您的个人信息和隐私保护，请认真阅读《用户服务协议》和《隐私政策》的全部内容。${body}`
}

type ConsentPiece = string | AgreementLink

/** Splits the notice so that each mention of an agreement leads to its text. */
export function consentPieces(notice = consentText()): ConsentPiece[] {
  const { urls, brand } = currentEdition()
  const addresses = new Map([
    ['《用户服务协议》', urls.web + brand.texts.userAgreement],
    ['《隐私政策》', urls.web + brand.texts.privacyPolicy],
  ])
  return notice
    .split(/(《用户服务协议》|《隐私政策》)/)
    .filter((piece) => piece !== '')
    .map((piece) => {
      const url = addresses.get(piece)
      return url ? { label: piece, url, title: piece } : piece
    })
}
