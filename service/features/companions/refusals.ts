import { type Call, refuse } from '../../call'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import { companionStore } from './CompanionStore'
import { chatCards } from './chatCards'

const CALL_LEVEL = 3

/** Companions who refuse a chat or a call, each for another reason; /help lists the reasons. */
const reasons: Readonly<Record<string, (call: Call, companion: Person, wants: 'chat' | 'call') => void>> = {
  钱小匣: () => {
    throw refuse(1001, '金币不足')
  },
  沈算盘: () => {
    throw refuse(1011, '0')
  },
  阿正: ({ me }, _, wants) => {
    if (wants === 'call' && !me.realName) throw refuse(1005, '请先完成实名认证')
  },
  霜降: ({ me, world }, { id }, wants) => {
    if (wants === 'call' && relations(world).between(me.id, id).level < CALL_LEVEL)
      throw refuse(1401, '亲密等级达到lv3才能语音通话哦')
  },
  白露: ({ me, world }, { id }) => {
    if (chatCards(world).endOf(me.id, id) === null) throw refuse(2502, '需要畅聊卡')
  },
}

/** Refuses a message or a call that the companion doesn't take now. Without a card only the first messages are free. */
export function refuseByCompanion(call: Call, companion: Person, wants: 'chat' | 'call'): void {
  const { me, world } = call
  const isOwn = companionStore(world).find(companion.id)?.character.createId === me.id
  if (isOwn) return
  if (Object.hasOwn(reasons, companion.nickname)) reasons[companion.nickname]?.(call, companion, wants)
  if (wants === 'chat' && !chatCards(world).countMessage(me.id, companion.id))
    throw refuse(2502, '免费聊天次数已用完')
}

export const refusalHelp = `  code 1001 for everything: 钱小匣, 1000000013
  code 1011 for everything: 沈算盘, 1000000017
  code 2502 until the user has bought a card for her: 白露, 1000000016
  code 1005 for calls until one's name is verified: 阿正, 1000000014
  code 1401 for calls until the intimacy is at level ${CALL_LEVEL}: 霜降, 1000000015`
