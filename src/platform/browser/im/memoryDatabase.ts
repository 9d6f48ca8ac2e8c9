// This import replaces the browser's database by one that lives as long as the page, for browsers that forbid storage.
import 'fake-indexeddb/auto'
