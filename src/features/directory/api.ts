export * from './dictApi'
export * from './logApi'
export * from './userApi'
