import { expect, test } from 'vitest'
import { formatCountdown } from '../chatCard/formatCountdown'
import { formatHotCount } from '../square/formatHotCount'
import { AIPayBean, AITplBean } from './AIPayBean'
import { AiHallListData, AiHallRobot, AiTagsData, AiVoiceListData } from './AiHallRobot'

test('answers about companions are read as loosely, or as strictly, as the service writes them', () => {
  const { robotId, tags, coverList } = AiHallRobot.read({
    robotId: '12',
    tags: ['一', '', 3],
    coverList: 'x',
  })
  expect([robotId, tags, coverList]).toEqual([12, ['一', '3'], []])
  expect(AiTagsData.read({ characterTags: ' 一, ,二 ' }).characterTags).toEqual(['一', '二'])
  const { userVoiceList } = AiVoiceListData.read({ userVoiceList: [{ voiceId: 'v', isUserVoice: false }] })
  expect(userVoiceList[0]?.isUserVoice).toBe(true)
  expect(() => AiHallListData.read({ list: [7] })).toThrow()
  expect(() => AiHallListData.read({ isLoadingMore: 'True' })).toThrow()

  expect(AIPayBean.read({ payExpireTime: 3.7 }).payExpireTime).toBe(3)
  expect(() => AIPayBean.read({ payExpireTime: '3' })).toThrow()
  expect(AITplBean.read({ hasCoupon: '1' }).hasCoupon).toBe(true)
})

test('counts and times are short', () => {
  expect([9999, 10_000, 12_345, 99_999].map(formatHotCount)).toEqual(['9999', '1万', '1.2万', '9.9万'])
  expect([3725, 0, -3].map(formatCountdown)).toEqual(['01:02:05', '00:00:00', '00:00:00'])
})
