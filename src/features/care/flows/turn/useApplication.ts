import type { FlowNode } from '@/backend/flowNode'
import { dataOf, needed, type ReplyEnvelope } from '@/backend/envelope'
import { responsibleApi } from '@/features/responsible/api'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { useReading } from '@/ui/useReading'
import { dynamicTurnApi, levelApi } from '../../api'
import type { DynamicTurnApply } from '../../records'

interface ReadApplication {
  application: DynamicTurnApply
  /** The step of the township's centre, once it is known. */
  centre: FlowNode<DynamicTurnApply> | undefined
  done: FlowNode<DynamicTurnApply>[]
  responsible: ResponsiblePerson[]
}

/** An application for another class with its steps and the person's responsible persons. */
export const useApplication = (id: string) =>
  useReading(async (): Promise<ReplyEnvelope<ReadApplication>> => {
    const [reply, found] = await Promise.all([
      dynamicTurnApi.getDynamicTurnApplyDetail({ id }),
      needed(dynamicTurnApi.queryNodeList({ id })),
    ])
    if (reply.code !== 0) return reply as never
    const person = reply.data.needHelpResident
    const responsible = person && (await needed(responsibleApi.queryListBizId({ id: person.id })))
    const nodes = found ?? []
    return {
      ...reply,
      data: {
        application: reply.data,
        centre: nodes.find(({ bizName }) => bizName === '综治中心主任研判'),
        done: nodes.filter(({ status }) => status === 2201),
        responsible: responsible ?? [],
      },
    }
  })

/** Whether somebody has taken a step of an application. */
export const isNodeDone = async (id: string) =>
  (await dataOf(levelApi.queryNodeOneDetail({ id })))?.status === 2201
