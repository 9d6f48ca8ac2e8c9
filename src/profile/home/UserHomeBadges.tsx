import type { ReactNode } from 'react'
import { AiWord } from '~/ui/pictures/AiMark'
import { Asset } from '~/ui/pictures/Asset'
import { explainAiBadge, explainOfficialBadge } from './badgeDialogs'
import { isAnchorInfo, isCompanionInfo, isOfficialInfo, type PersonalInfo } from './PersonalInfo'
import css from './UserHomeBadges.module.css'
import { userHomeLook } from './userHomeLook'

/** The badges behind a person's name: membership, verifications, official and AI accounts. */
export function UserHomeBadges({ detail }: { detail: PersonalInfo }) {
  const { picture, badges } = userHomeLook()
  return (
    <>
      {detail.vip && <Badge name={badges.vip} label="VIP" width={32} />}
      {detail.headRealPeople && (
        <Badge name={picture('icon_home_real_man')} label="真人认证" {...badges.realPerson} />
      )}
      {isOfficialInfo(detail) && (
        <Badge name={picture('icon_official')} label="官方标识" onTap={explainOfficialBadge} />
      )}
      {badges.anchor && isAnchorInfo(detail) && (
        <Badge name={picture('icon_sd_anchor')} label="主播" width={15} />
      )}
      {isCompanionInfo(detail) && (
        <Badge name={badges.ai} label="AI 标识" fallback={<AiWord />} onTap={explainAiBadge} />
      )}
    </>
  )
}

interface BadgeProps {
  name: string
  label: string
  width?: number
  height?: number
  fallback?: ReactNode
  onTap?: () => void
}

function Badge({ name, label, width = 25, height = 15, fallback, onTap }: BadgeProps) {
  const picture = (
    <Asset
      name={name}
      label={label}
      width={width}
      height={height}
      fallback={fallback ?? <span style={{ width, height }} />}
    />
  )
  if (!onTap) return picture
  return (
    <button type="button" className={css.badge} onClick={onTap}>
      {picture}
    </button>
  )
}
