import type { ReactNode } from 'react'
import { platform } from '~/platform/current'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { FillInfoFormState } from './FillInfoFormNotifier'

interface Props {
  state: FillInfoFormState
  /** Shown as long as the user has chosen no portrait. */
  children: ReactNode
}

/** The portrait as the new user has chosen it. */
export function ChosenHead({ state: { localHeadPath, headKey }, children }: Props) {
  const local = localHeadPath && platform.files.url(localHeadPath)
  if (local) return <img src={local} alt="" />
  return headKey ? <NetworkImageView url={headKey} width="100%" height="100%" /> : children
}
