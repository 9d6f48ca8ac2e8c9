import type { BeautyPanelConfig } from './BeautyPanelConfig'
import { beautyTabs, itemsOf } from './beautyItems'

type Start = readonly [female: number, other: number]

/**
 * The first value of an item, for a woman and for everybody else. Items that are missing here have that of their tab.
 */
const startOfItem: Readonly<Record<string, Start>> = {
  makeupNuannan: [0.5, 0.5],
  beautyWhiten: [0.3, 0.3],
  beautySmooth: [0.8, 0.5],
  shapeThinFace: [0.6, 0],
  shapeJawbone: [0, 0],
  shapeNose: [0.7, 0.5],
  shapeEye: [0.4, 0],
  shapeMouth: [0.6, 0.5],
  shapeTeeth: [0.4, 0.4],
}
const startOfTab: Readonly<Record<string, Start>> = {
  makeup: [0.8, 0.3],
  beauty: [0, 0],
  shape: [0.5, 0.5],
  filter: [0.8, 0.5],
  quality: [0.5, 0.5],
}

export function beautyDefaults(isFemale: boolean): BeautyPanelConfig {
  const valuesOf = (tab: string) =>
    itemsOf(tab)
      .filter(({ item }) => item !== 'none')
      .map(({ item }) => [item, (startOfItem[item] ?? startOfTab[tab])?.[isFemale ? 0 : 1] ?? 0])
  return {
    enabled: true,
    primaryValues: Object.fromEntries(beautyTabs.flatMap(({ tab }) => valuesOf(tab))),
    secondaryValues: Object.fromEntries(valuesOf('makeup')),
    selectedItems: { makeup: isFemale ? 'makeupBaicha' : 'makeupNuannan' },
  }
}
