export type BeautyPanelTab = 'makeup' | 'beauty' | 'shape' | 'filter' | 'quality'

interface Item<Id extends string = string> {
  readonly item: Id
  readonly name: string
  readonly icon: string
  /** Whether the value, which goes from 0 to 1 like all others, is shown as -50 to 50. */
  readonly centred?: true
}

const none = { item: 'none', name: '无', icon: 'ic_beauty_none.png' } as const

/**
 * All items that the stored settings can name, tab by tab. The panel offers only those that the device's filter knows:
 * the app's own filter whitens and smooths.
 */
const tabs = [
  {
    tab: 'makeup',
    title: '风格妆',
    items: [
      none,
      { item: 'makeupBaicha', name: '白茶', icon: 'icon_beauty_makeup_baicha.webp' },
      { item: 'makeupNvshen', name: '女神', icon: 'icon_beauty_makeup_nvshen.webp' },
      { item: 'makeupQizhi', name: '气质', icon: 'icon_beauty_makeup_qizhi.webp' },
      { item: 'makeupNuannan', name: '暖男', icon: 'icon_beauty_makeup_nuannan.webp' },
    ],
  },
  {
    tab: 'beauty',
    title: '美颜',
    items: [
      none,
      { item: 'beautyWhiten', name: '美白', icon: 'ic_beauty_face_meibai.png' },
      { item: 'beautySmooth', name: '磨皮', icon: 'ic_beauty_face_mopi.png' },
      { item: 'beautySharpen', name: '锐化', icon: 'ic_beauty_adjust_sharp.png' },
      { item: 'beautyClear', name: '清晰度', icon: 'ic_beauty_adjust_clear.png' },
    ],
  },
  {
    tab: 'shape',
    title: '美型',
    items: [
      none,
      { item: 'shapeThinFace', name: '瘦脸', icon: 'ic_beauty_face_shoulian.png' },
      { item: 'shapeJawbone', name: '下颌', icon: 'ic_beauty_face_xiahegu.png' },
      { item: 'shapeForehead', name: '发际线', icon: 'ic_beauty_forehead.png', centred: true },
      { item: 'shapeNose', name: '鼻翼', icon: 'ic_beauty_face_shoubi.png', centred: true },
      { item: 'shapeEye', name: '大眼', icon: 'ic_beauty_face_eye.png' },
      { item: 'shapeBrightEye', name: '亮眼', icon: 'ic_beauty_face_bright_eye.png' },
      { item: 'shapeMouth', name: '嘴巴大小', icon: 'ic_beauty_face_zuixing.png', centred: true },
      { item: 'shapeTeeth', name: '白牙', icon: 'ic_beauty_face_meiya.png' },
    ],
  },
  {
    tab: 'filter',
    title: '滤镜',
    items: [
      none,
      { item: 'filterRoubai', name: '柔白', icon: 'ic_beauty_filter_roubai.png' },
      { item: 'filterZiran', name: '自然', icon: 'ic_beauty_filter_ziran.png' },
      { item: 'filterChujian', name: '初见', icon: 'ic_beauty_filter_chujian.png' },
      { item: 'filterQingtou', name: '清透', icon: 'ic_beauty_filter_qingtou.png' },
      { item: 'filterWenrou', name: '温柔', icon: 'ic_beauty_filter_wenrou.png' },
      { item: 'filterLengbaipi', name: '冷白皮', icon: 'ic_beauty_filter_lengbaipi.png' },
      { item: 'filterNaicha', name: '奶茶', icon: 'ic_beauty_filter_naicha.png' },
      { item: 'filterDegula', name: '德古拉', icon: 'ic_beauty_filter_degula.png' },
      { item: 'filterNaiyou', name: '奶油', icon: 'ic_beauty_filter_naiyou.png' },
      { item: 'filterYangqi', name: '氧气', icon: 'ic_beauty_filter_yangqi.png' },
    ],
  },
  {
    tab: 'quality',
    title: '画质',
    items: [
      none,
      {
        item: 'qualityTemperature',
        name: '色温',
        icon: 'ic_beauty_image_quality_temperature.png',
        centred: true,
      },
      { item: 'qualityTone', name: '色调', icon: 'ic_beauty_image_quality_tonal.png', centred: true },
      {
        item: 'qualitySaturation',
        name: '饱和度',
        icon: 'ic_beauty_image_quality_saturation.png',
        centred: true,
      },
      { item: 'qualityLight', name: '亮度', icon: 'ic_beauty_image_quality_brightness.png', centred: true },
      {
        item: 'qualityContrast',
        name: '对比度',
        icon: 'ic_beauty_image_quality_contrast.png',
        centred: true,
      },
    ],
  },
] as const satisfies readonly { tab: BeautyPanelTab; title: string; items: readonly Item[] }[]

export type BeautyItem = (typeof tabs)[number]['items'][number]['item']
export type BeautyItemSpec = Item<BeautyItem>
export interface BeautyTabSpec {
  readonly tab: BeautyPanelTab
  readonly title: string
  readonly items: readonly BeautyItemSpec[]
}

export const beautyTabs: readonly BeautyTabSpec[] = tabs

export const itemsOf = (tab: string): readonly BeautyItemSpec[] =>
  beautyTabs.find((spec) => spec.tab === tab)?.items ?? []
