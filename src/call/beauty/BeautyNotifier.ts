import { isFemaleGender } from '~/core/gender'
import { parseJsonMap } from '~/core/json'
import { readStoredSex } from '~/core/KeyValueStore'
import { Notifier } from '~/core/Notifier'
import { settingsBox } from '~/core/settingsBox'
import { perUser } from '~/core/userScope'
import { log } from '~/platform/log'
import { BeautyPanelConfig } from './BeautyPanelConfig'
import { beautyDefaults } from './beautyDefaults'
import { type BeautyItem, type BeautyPanelTab, itemsOf } from './beautyItems'
import type { Levels } from './filter/PictureFilter'

const KEY = 'beauty_panel_config'

export interface BeautyState extends BeautyPanelConfig {
  /** Whether the device can't change pictures; they are then shown and sent as they are. */
  readonly unsupported: boolean
}

/** The beauty settings of video calls. They are on from the first call, with values that suit most people. */
class BeautyNotifier extends Notifier<BeautyState> {
  #loading: Promise<void> | null = null

  constructor() {
    super({ ...beautyDefaults(isFemaleGender(readStoredSex())), unsupported: false })
  }

  /**
   * Reads the settings stored on the device, once. Every change waits for this, or it would overwrite the other
   * settings.
   */
  load(): Promise<void> {
    this.#loading ??= this.#read().catch((error) => log.error('The beauty settings cannot be read', error))
    return this.#loading
  }

  async setIntensity(item: BeautyItem, value: number): Promise<void> {
    await this.load()
    this.patch({ primaryValues: { ...this.state.primaryValues, [item]: Math.max(0, Math.min(value, 1)) } })
    await this.#save()
  }

  async selectItem(tab: BeautyPanelTab, item: BeautyItem): Promise<void> {
    await this.load()
    this.patch({ selectedItems: { ...this.state.selectedItems, [tab]: item } })
    await this.#save()
  }

  setUnsupported(unsupported: boolean): void {
    this.patch({ unsupported })
  }

  /** Items that this version doesn't know are left out. */
  async #read(): Promise<void> {
    const stored = parseJsonMap(String((await settingsBox()).get(KEY) ?? ''))
    if (!stored) return
    const config = BeautyPanelConfig.read(stored)
    const { primaryValues, secondaryValues, selectedItems } = this.state
    const known = (values: BeautyPanelConfig['primaryValues'], before: object) =>
      Object.fromEntries(Object.entries(values).filter(([item]) => item in before))
    const isInTab = ([tab, item]: [string, string]) => itemsOf(tab).some((spec) => spec.item === item)
    this.patch({
      enabled: config.enabled,
      primaryValues: { ...primaryValues, ...known(config.primaryValues, primaryValues) },
      secondaryValues: { ...secondaryValues, ...known(config.secondaryValues, secondaryValues) },
      selectedItems: {
        ...selectedItems,
        ...Object.fromEntries(Object.entries(config.selectedItems).filter(isInTab)),
      },
    })
  }

  async #save(): Promise<void> {
    const box = await settingsBox()
    await box.put(KEY, JSON.stringify(BeautyPanelConfig.write(this.state)))
  }
}

export const beautySettings = perUser(() => new BeautyNotifier())

/** The strength of each effect, as the settings ask for it. */
export function levelsOf({ enabled, primaryValues }: BeautyState): Levels {
  const of = (item: BeautyItem) => (enabled ? (primaryValues[item] ?? 0) : 0)
  return {
    smooth: of('beautySmooth'),
    whiten: of('beautyWhiten'),
    sharpen: Math.max(of('beautySharpen'), of('beautyClear')),
  }
}
