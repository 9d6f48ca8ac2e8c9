import { Asset } from '~/ui/pictures/Asset'

export const IntimacySign = ({ size = 14 }: { size?: number }) => (
  <Asset name="assets/images/intimate/icon_intimacy_value.png" width={size} height={size} />
)
