import { brand } from './style.mjs'

// The icons of the bottom tabs on a 30 by 30 grid. Each has a body, and a detail that is cut out of the body when the
// tab is selected.
export const tabs = {
  home: {
    body: 'M13 5.4Q15 3.8 17 5.4L24.7 11.7Q26 12.8 26 14.5V21.5Q26 26 21.5 26H8.5Q4 26 4 21.5V14.5Q4 12.8 5.3 11.7Z',
    detail: 'M10.5 17.5Q15 22.3 19.5 17.5',
  },
  dynamic: {
    body: 'M15 4A11 11 0 1 1 15 26A11 11 0 1 1 15 4Z',
    detail: 'M19.5 10.5L17 17L10.5 19.5L13 13Z',
  },
  message: {
    body: 'M15 4.5C21.5 4.5 26.2 8.7 26.2 14.5S21.5 24.5 15 24.5C13.6 24.5 12.3 24.3 11.1 24C9.5 25 7.6 25.7 5.6 25.7C6.3 24.4 6.7 23 6.6 21.4C4.8 19.6 3.8 17.2 3.8 14.5C3.8 8.7 8.5 4.5 15 4.5Z',
    detail: 'M10.5 13V14.6M19.5 13V14.6M11.5 18Q15 20.8 18.5 18',
  },
  mine: {
    body: 'M15 3.8A5.7 5.7 0 1 1 15 15.2A5.7 5.7 0 1 1 15 3.8ZM15 17.2C21.5 17.2 25 20.3 25 23.4C25 25.2 23.8 26 22 26H8C6.2 26 5 25.2 5 23.4C5 20.3 8.5 17.2 15 17.2Z',
    detail: 'M12.5 22Q15 23.8 17.5 22',
  },
  story: {
    body: 'M15 4A11 11 0 1 1 15 26A11 11 0 1 1 15 4Z',
    detail: 'M10.5 13.2V16.8M15 10.2V19.8M19.5 13.2V16.8',
  },
}

/** The icons of the `nolo` edition's tabs: everything has a face or a heart. */
export const noloTabs = {
  home: {
    body: 'M15 26C8.2 21.4 4 17.2 4 12C4 8 6.9 5 10.4 5C12.3 5 14 5.9 15 7.5C16 5.9 17.7 5 19.6 5C23.1 5 26 8 26 12C26 17.2 21.8 21.4 15 26Z',
    detail: 'M10.8 14Q15 18.4 19.2 14',
  },
  dynamic: {
    body: 'M10 4.5H20Q25.5 4.5 25.5 10V20Q25.5 25.5 20 25.5H10Q4.5 25.5 4.5 20V10Q4.5 4.5 10 4.5Z',
    detail: 'M15 10Q15.7 14.3 20 15Q15.7 15.7 15 20Q14.3 15.7 10 15Q14.3 14.3 15 10Z',
  },
  message: {
    body: 'M10 5H20C23.5 5 26 7.5 26 11V16C26 19.5 23.5 22 20 22H16.5L11.5 26V22H10C6.5 22 4 19.5 4 16V11C4 7.5 6.5 5 10 5Z',
    detail: 'M10.2 13.5V13.6M15 13.5V13.6M19.8 13.5V13.6',
  },
  mine: {
    body: 'M15 4A11 11 0 1 1 15 26A11 11 0 1 1 15 4Z',
    detail: 'M11.2 12V13.6M18.8 12V13.6M10.8 17.6Q15 21.6 19.2 17.6',
  },
}

export const rest = '#8A93A0'
export const lit = [brand.light, brand.full]
