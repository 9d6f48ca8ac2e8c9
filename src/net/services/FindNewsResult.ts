import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { CheckVersionResult } from './CheckVersionResult'

const HomeCategory = record('HomeCategory', { typeName: text.plain(), typeCode: text.plain() })

export const HomeCategoryResult = record('HomeCategoryResult', {
  homeCategories: list(HomeCategory),
  latestHomeCategoryVersion: text.plain(),
})
export type HomeCategoryResult = RecordOf<typeof HomeCategoryResult>

/** The service's configuration for the app's start. */
export const FindNewsResult = record('FindNewsResult', {
  version: object(CheckVersionResult),
  refreshStartAds: flag(true),
  homeCategory: object(HomeCategoryResult),
  customerUrl: text.plain(),
  timestamp: int.plain(),
  /** The registration number of the AI model, which the settings show. */
  largeModelRecordNum: text.plain(),
  largeModelRecordName: text.plain(),
})
export type FindNewsResult = RecordOf<typeof FindNewsResult>
