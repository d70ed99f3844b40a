import { defineTodos } from '@/backend/todos'

interface Pushed {
  id: string
  mainId: string
}

export default defineTodos({
  WLRY_LGQR: {
    name: '外来人员离格确认',
    type: '网格',
    open: ({ id }: { id: string }) => [
      '/grassrootsGovernance/gridManagement/alienPersonnel/outFlowConFirm',
      { personId: id },
    ],
  },
  WLRY_WBLJZZTS: {
    name: '外来人员推送',
    type: '外来人员',
    open: ({ id, mainId }: Pushed) => [
      '/grassrootsGovernance/gridManagement/alienPersonnel/personSendConfirm',
      { personId: mainId, sendId: id },
    ],
  },
  CZF_TS: {
    name: '出租房推送',
    open: ({ id, mainId }: Pushed) => [
      '/grassrootsGovernance/rentalHouseManagement/rentalHouse/pcsHandle',
      { mainId, id },
    ],
  },
})
