import { brand } from './style.mjs'

// The icons of the bottom tabs on a 30 by 30 grid: a body, and a detail that is cut out of it when selected.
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

export const rest = '#8A93A0'
export const lit = [brand.light, brand.full]
