import { KeyValueStore } from '~/core/KeyValueStore'
import { createBrowserPlatform } from '~/platform/browser/createBrowserPlatform'
import { setPlatform } from '~/platform/current'

setPlatform(createBrowserPlatform())
// Whoever needs the store asks for it again, and hears then why it does not open.
KeyValueStore.instance().catch(() => {})
