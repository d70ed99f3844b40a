export * from './dictApi'
export * from './logApi'
