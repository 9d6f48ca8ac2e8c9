// Puts a database that lives as long as the page in the place of the browser's, for one that forbids storage.
import 'fake-indexeddb/auto'
