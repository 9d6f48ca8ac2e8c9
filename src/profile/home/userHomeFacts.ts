import { isFemaleGender, normalizeGender } from '~/core/gender'
import { educationOptions, labelOf, marriageStatusOptions } from '~/core/optionLabels'
import type { PersonalInfo } from './PersonalInfo'
import { userHomeLook } from './userHomeLook'

export interface UserHomeFact {
  readonly label: string
  readonly value: string
  readonly copyable?: boolean
}

const sexes: Readonly<Record<string, string>> = { Male: '男', Female: '女', Unknow: '未知' }

const ageText = ({ age }: PersonalInfo) => (age > 0 ? `${age}岁` : '')
const marriageText = ({ marriageStatus }: PersonalInfo) => labelOf(marriageStatusOptions, marriageStatus)
const educationText = ({ schoolInfo }: PersonalInfo) =>
  schoolInfo?.education || labelOf(educationOptions, schoolInfo?.educationCode ?? '')

const basics = (detail: PersonalInfo, sex: string, age: string): UserHomeFact[] => [
  { label: 'ID', value: String(detail.userId), copyable: true },
  { label: '性别', value: sex },
  { label: '年龄', value: age },
  { label: '婚姻', value: marriageText(detail) },
  { label: '学历', value: educationText(detail) },
  { label: '职业', value: detail.profession?.professionName ?? '' },
]

const life = (detail: PersonalInfo): UserHomeFact[] => [
  { label: '年收入', value: detail.profession?.incomeText ?? '' },
  { label: '现居', value: detail.currentCity },
  { label: '家乡 ', value: detail.homeTown?.homeTownCity ?? '' },
  { label: '居住', value: detail.liveInfo?.statusDesc ?? '' },
  { label: '购房', value: detail.houseInfo?.statusDesc ?? '' },
  { label: '购车', value: detail.carInfo?.statusDesc ?? '' },
  { label: '约会', value: detail.appointmentInfo?.statusDesc ?? '' },
  { label: '婚前同居', value: detail.liveTogetherInfo?.statusDesc ?? '' },
  { label: 'IP属地', value: detail.ipLocation },
]

const known = (facts: readonly UserHomeFact[]) => facts.filter(({ value }) => value !== '')

/** Gives the known facts about a person, in the order of the page. */
export function userHomeFacts(detail: PersonalInfo): UserHomeFact[] {
  const sex = normalizeGender(detail.sex)
  return known([...basics(detail, sexes[sex] ?? sex, ageText(detail)), ...life(detail)])
}

/** The basic facts, for the edition that shows two groups. An unknown sex is shown as "男". */
export const basicFacts = (detail: PersonalInfo): UserHomeFact[] =>
  known(basics(detail, isFemaleGender(detail.sex) ? '女' : '男', ageText(detail)))
export const personalityFacts = (detail: PersonalInfo): UserHomeFact[] => known(life(detail))

/** Gives the line of facts below a person's name. */
export const userHomeSubLine = (detail: PersonalInfo): string =>
  [detail.currentCity, ageText(detail), marriageText(detail), detail.profession?.professionName]
    .filter(Boolean)
    .join(userHomeLook().separator)
