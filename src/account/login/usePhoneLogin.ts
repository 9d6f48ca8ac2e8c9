import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { usePage } from '~/navigation/usePage'
import { useWatch } from '~/ui/useWatch'
import { reportEvent } from '../reportEvent'
import { PhoneLoginNotifier } from './PhoneLoginNotifier'

/** The state of a page that logs in by phone number, in both editions. */
export function usePhoneLogin(): PhoneLoginNotifier {
  const { signal } = usePage()
  const [login] = useState(() => new PhoneLoginNotifier(signal))
  useEffect(() => {
    login.resume()
    void reportEvent('OpenLogin', 'Mobile')
  }, [login])
  const waitsForCode = useWatch(login, ({ step }) => step === 'code')
  useEffect(() => {
    if (waitsForCode) void moments.loginComes.run()
  }, [waitsForCode])
  return login
}
