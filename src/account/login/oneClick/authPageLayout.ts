import { perEdition } from '~/core/editions'
import { frameSize } from '~/ui/frameSize'
import { buildAgreementLinks } from '../../agreements'

/** A picture or a text that the app adds to the carrier's page. The pictures are those of the phone app. */
interface AuthPageView {
  readonly id: string
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  readonly image?: string
  readonly text?: string
  readonly color?: string
  readonly size?: number
  /** What the app is told when the user taps the view. */
  readonly action?: 'otherNumber' | 'close'
}

const DESIGN_WIDTH = 375
const scaled = (w: number, size: number) => Math.round((w * size) / DESIGN_WIDTH)
const middle = (w: number, width: number) => Math.round((w - width) / 2)

/** The editions' own parts of the page; `w` is the width of the screen. */
const looks = perEdition({
  common: {
    ids: '',
    images: '',
    linkColor: '#4C94FE',
    numberTop: (w: number) => scaled(w, 309),
    views(w: number): AuthPageView[] {
      const height = scaled(w, 150)
      return [
        { id: 'jv_header_bg', image: 'bg_login_top2', x: 0, y: 0, width: w, height },
        { id: 'jv_app_title', image: 'icon_login_app_title', x: 30, y: height - 40, width: 266, height: 71 },
        {
          id: 'jv_close_btn',
          image: 'icon_back_white_01',
          x: 0,
          y: 0,
          width: 50,
          height: 50,
          action: 'close',
        },
      ]
    },
  },
  nolo: {
    ids: 'NoloFastLoginUi_',
    images: 'nolo_',
    linkColor: '#66A3FE',
    numberTop: (w: number) => 60 + scaled(w, 309),
    views(w: number): AuthPageView[] {
      const title = { x: middle(w, 162), y: 139, width: 162, height: 64 }
      return [
        { id: 'top', image: 'bg_main_login_top', x: 0, y: 0, width: w, height: scaled(w, 180) },
        { id: 'jv_app_title', image: 'icon_login_app_title', ...title },
        {
          id: 'jv_close_btn',
          image: 'icon_back_black_01',
          x: 14,
          y: 44,
          width: 25,
          height: 25,
          action: 'close',
        },
      ]
    },
  },
})

/** Describes the carrier's page: its look, and what stands on it. Pictures have the names that the phone app uses. */
export function authPageLayout(w = frameSize.state.width) {
  const { ids, images, linkColor, numberTop, views } = looks()
  const y = numberTop(w)
  const otherNumber: AuthPageView = {
    id: 'jv_other_phone_btn',
    text: '使用其他手机号',
    color: '#999999',
    size: 14,
    ...{ x: middle(w, 200), y: y + 150, width: 200, height: 40 },
    action: 'otherNumber',
  }
  const image = `${images}bg_fast_login`
  return {
    number: { x: middle(w, 300), y, width: 300, height: 50, color: '#1A1A1A', size: 32 },
    button: {
      ...{ x: 30, y: y + 73, width: Math.round(w - 60), height: 49, image },
      ...{ text: '一键登录', color: '#FFFFFF', size: 16 },
    },
    checkbox: {
      size: 20,
      checked: `${images}icon_agreement_checked`,
      unchecked: `${images}icon_agreement_unchecked`,
    },
    terms: {
      ...{ prefix: '我已阅读并同意', color: '#999999', linkColor, size: 12 },
      // The carrier adds terms of its own behind these links.
      links: buildAgreementLinks().map(({ title, url }, at) => ({ title, url, separator: at ? '和' : '、' })),
    },
    /** The question for a user who hasn't checked the box. */
    question: {
      ...{ width: 280, title: '阅读并同意以下条款', titleColor: '#333333', titleSize: 18, size: 14 },
      button: { text: '同意并继续', width: 240, height: 46, image },
    },
    views: [...views(w), otherNumber].map((view) => ({
      ...view,
      id: ids + view.id,
      ...(view.image && { image: images + view.image }),
    })),
  }
}
