import { usePage } from '~/navigation/usePage'
import { FateChooseView } from './FateChooseView'
import { MarriagePageFrame } from './MarriagePageFrame'

/** The user says whom he is looking for; gives true once that is saved. */
export default function FateFilterPage() {
  const { signal, pop } = usePage()
  return (
    <MarriagePageFrame title="心动选择">
      <FateChooseView chooseType="Init" owner={signal} onSubmitted={() => pop(true)} />
    </MarriagePageFrame>
  )
}
