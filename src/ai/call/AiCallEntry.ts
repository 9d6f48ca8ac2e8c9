import { AsyncNotifier } from '~/core/AsyncNotifier'
import { aiCallApi, type NetCallPriceInfoAI } from './aiCallApi'

/** The ways to call a companion, and what each costs. */
export class AiCallEntry extends AsyncNotifier<NetCallPriceInfoAI> {
  constructor(robotId: number, owner: AbortSignal) {
    super((signal) => aiCallApi.price({ callType: 'Voice', robotId }, { signal }), owner)
  }
}
