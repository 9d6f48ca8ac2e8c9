import { parseTimeInChina, startOfDay } from '~/core/calendar'
import { labelOf, marriageStatusOptions } from '~/core/optionLabels'
import { serviceNow } from '~/core/serviceClock'
import type { Post } from '../models/Post'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

const two = (value: number) => String(value).padStart(2, '0')
const joined = (parts: readonly (string | false)[]) => parts.filter(Boolean).join(' · ')

/** Reads a date, or seconds or milliseconds since 1970; null for any other text. */
export function parsePostTime(text: string): Date | null {
  if (!/^-?\d+$/.test(text)) return parseTimeInChina(text)
  const time = new Date(Number(text) * (text.length <= 10 ? 1000 : 1))
  return Number.isNaN(time.getTime()) ? null : time
}

function relativeTime(time: Date, now: number): string {
  const age = now - time.getTime()
  if (age < MINUTE) return '刚刚'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (age < 24 * HOUR) return `${Math.floor(age / HOUR)}小时前`
  if (time >= startOfDay(now, 1)) return '昨天'
  const monthDay = `${two(time.getMonth() + 1)}-${two(time.getDate())}`
  return time.getFullYear() === new Date(now).getFullYear()
    ? `${monthDay} ${two(time.getHours())}:${two(time.getMinutes())}`
    : `${time.getFullYear()}-${monthDay}`
}

/** Gives a line such as "12人看过 · 5分钟前 · 杭州". */
export function postInfoLine({ readNum, postTime, location, city }: Post, now = serviceNow()): string {
  const time = parsePostTime(postTime)
  return joined([
    readNum > 0 && `${readNum}人看过`,
    time ? relativeTime(time, now) : postTime,
    location || city,
  ])
}

/** Gives a line such as "25岁 · 单身 · 设计师". */
export const postProfileLine = ({ age, marriageStatus, jobName }: Post): string =>
  joined([age > 0 && `${age}岁`, labelOf(marriageStatusOptions, marriageStatus), jobName])

export const postTopicText = ({ trendTopic, group }: Post): string =>
  trendTopic.trim() || (group?.groupName.trim() ?? '')

/** Gives the day of a post, for a list of one person's posts: "今天", or day and month on two lines. */
export function postDateLabel(postTime: string, now = serviceNow()): string {
  const time = parsePostTime(postTime.trim())
  if (!time) return postTime.trim()
  if (time.toDateString() === new Date(now).toDateString()) return '今天'
  return `${two(time.getDate())}\n${two(time.getMonth() + 1)}月`
}
