import { AsyncNotifier } from '~/core/AsyncNotifier'
import { aiCallApi, type NetCallPriceInfoAI } from './aiCallApi'

/** What a call with one companion costs. */
export class AiCallEntry extends AsyncNotifier<NetCallPriceInfoAI> {
  constructor(robotId: number, owner: AbortSignal) {
    super((signal) => aiCallApi.price({ callType: 'Voice', robotId }, { signal }), owner)
  }
}
