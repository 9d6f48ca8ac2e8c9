import { useEffect, useRef, useState } from 'react'
import { tellFailure } from '~/ui/feedback/errors'
import { useWatch } from '~/ui/useWatch'
import { type AgeRange, DEFAULT_AGES, searchConfigProvider } from './SearchConfigNotifier'

/** The age range of a filter sheet. It begins with the saved ages, as soon as they are loaded. */
export function useAgeFilter(close: () => void) {
  const saved = useWatch(searchConfigProvider)
  const [range, setRange] = useState<AgeRange>(saved ?? DEFAULT_AGES)
  const filled = useRef(saved !== null)

  useEffect(() => {
    if (!filled.current) void searchConfigProvider().load()
  }, [])
  useEffect(() => {
    if (!saved || filled.current) return
    filled.current = true
    setRange(saved)
  }, [saved])

  return {
    range,
    /** Sets the range. Once the user has moved a thumb, saved ages that load later no longer replace it. */
    change(next: AgeRange) {
      filled.current = true
      setRange(next)
    },
    async save() {
      // Nobody has chosen the ages that stand here until the saved ones are loaded.
      if (!filled.current) return close()
      try {
        await searchConfigProvider().save(range)
        close()
      } catch (error) {
        tellFailure(error, '保存失败: ')
      }
    },
  }
}
