import { createRoot } from 'react-dom/client'
import { AppFrame } from '~/ui/AppFrame'
import { openSheet } from '~/ui/dialogs/openDialog'
import { closeTopLayer } from '~/ui/layers'
import { openRechargeFastBottomSheet } from '~/wallet/recharge/RechargeFastBottomSheet'
import { rechargeInfo } from '~/wallet/recharge/RechargeNotifier'
import { RechargeRespDto, RechargeTpl } from '~/wallet/recharge/RechargeRespDto'

const packages = Array.from({ length: 6 }, (_, i) =>
  RechargeTpl.make({ tplId: i + 1, beans: 330 * (i + 1), givenBeans: 30, money: 30 * (i + 1) }),
)
// The packages that an earlier opening of the sheet has loaded.
const coins = rechargeInfo({ kind: 'recom', beans: 0 })
// biome-ignore lint/complexity/useLiteralKeys: nobody else may patch it
coins['patch']({ phase: 'data', info: RechargeRespDto.make({ beans: 12, tplList: packages }) })
coins.load = async () => {}

createRoot(document.getElementById('root')!).render(<AppFrame>{null}</AppFrame>)

const sheets = {
  empty: () => openSheet(() => <div data-empty style={{ height: 395 }} />, { label: '' }),
  coins: () => openRechargeFastBottomSheet(0, ''),
}
const content = { empty: '[data-empty]', coins: '[role="dialog"] button b' }

declare global {
  interface Window {
    openSheetFor(kind: keyof typeof sheets): Promise<number>
  }
}

const frame = () => new Promise((next) => requestAnimationFrame(next))

/** Opens a sheet. Gives the ms until its content has been drawn. */
window.openSheetFor = async (kind) => {
  const begun = performance.now()
  void sheets[kind]()
  while (!document.querySelector(content[kind])) await frame()
  await frame()
  const took = performance.now() - begun
  closeTopLayer()
  while (document.querySelector('[role="dialog"]')) await frame()
  return took
}
