import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { CheckVersionResult } from './CheckVersionResult'

const HomeCategory = record('HomeCategory', { typeName: text.plain(), typeCode: text.plain() })

export const HomeCategoryResult = record('HomeCategoryResult', {
  homeCategories: list(HomeCategory),
  latestHomeCategoryVersion: text.plain(),
})
export type HomeCategoryResult = RecordOf<typeof HomeCategoryResult>

/** The server's start-up configuration. */
export const FindNewsResult = record('FindNewsResult', {
  version: object(CheckVersionResult),
  refreshStartAds: flag(true),
  homeCategory: object(HomeCategoryResult),
  customerUrl: text.plain(),
  timestamp: int.plain(),
  /** Filing of the AI model, shown on the settings page. */
  largeModelRecordNum: text.plain(),
  largeModelRecordName: text.plain(),
})
export type FindNewsResult = RecordOf<typeof FindNewsResult>
