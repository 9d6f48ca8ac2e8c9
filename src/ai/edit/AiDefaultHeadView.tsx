import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'

export function AiDefaultHeadView() {
  return (
    <Asset
      name="assets/images/ai/ic_ai_head_default.webp"
      width={116}
      height={116}
      fit="cover"
      fallback={<Icon name="brokenImage" size={40} color="var(--color-icon)" />}
    />
  )
}
