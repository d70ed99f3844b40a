/*
 * Defines the steps a dispute passes through, who acts at each and which moves lead on. In a
 * township it goes from triage through review to a unit, or by way of the secretary to the county,
 * whose secretary can pass it on to the prefecture. Units end it by settling; after a failure it
 * returns to a triage, in a township once the leader has agreed. Every step reached is written
 * back to the dispute's own status fields, on which lists and permission checks rely. The mappers
 * above the flow shape its steps and reminders for the callers.
 */
import type { DisputeReminder } from '@/features/disputes/supervision/records'
import { defineFlow, type Reminder, type TakenStep } from '../machinery/flow'
import { users } from '../prefecture/users'
import { countyProposal, townProposal } from './proposals'
import { asDisputeFile, disputes, FROM_PUBLIC, type Dispute } from './records'
import { DAY } from '../machinery/world'

/** A step with its dispute, as lists and to-dos hand it out. */
export const rowOf = ({ id, step, record, from, note }: TakenStep<Dispute>) => ({
  eventReport: record,
  node: { id, taskId: id, bizCode: step, sourceUserName: from.userName, note },
})

/**
 * The fields taken out by name are those that need another name or form; the rest pass through
 * unchanged. A reminder counts as handled once the step it is about is done, whether or not it was
 * opened.
 */
export const reminderOf = ({
  about,
  from,
  type,
  opened,
  files,
  ...reminder
}: Reminder<Dispute>): DisputeReminder => ({
  ...reminder,
  files: files.map(asDisputeFile),
  remindType: type,
  nodeId: about.id,
  openStatus: opened ? 'YES' : 'NO',
  izHandle: Boolean(about.done),
  remindOrgName: from.orgName,
  sourceUserName: from.userName,
  targetOrgName: about.to.orgName,
  disputesInfo: about.record,
})

/** The way of a dispute from the township's centre up to the prefecture and down to whoever settles it. */
const flow = defineFlow(disputes, {
  name: 'dispute',
  first: 'townTriage',
  steps: {
    townTriage: {
      name: '乡镇综治中心研判分流',
      at: 'township',
      roles: ['townCentre'],
      todo: 'MDJF_BL',
      days: 3,
      moves: { propose: 'townReview', refuse: 'end' },
    },
    townReview: {
      name: '政法副书记审核',
      at: 'township',
      roles: ['townDeputy'],
      todo: 'MDJF_BL',
      days: 2,
      moves: { lead: 'townLeader', secretary: 'townSecretary' },
      usual: townProposal,
    },
    townLeader: {
      name: '分管领导转办督办',
      at: 'township',
      roles: ['townLeader'],
      todo: 'MDJF_BL',
      days: 2,
      moves: { assign: 'townUnit' },
    },
    townSecretary: {
      name: '党委书记上报审核',
      at: 'township',
      roles: ['townSecretary'],
      todo: 'MDJF_BL',
      days: 2,
      moves: { up: 'countyTriage' },
    },
    townUnit: {
      name: '成员单位办理',
      at: 'township',
      units: true,
      todo: 'MDJF_BL',
      days: 7,
      moves: { settle: 'end', fail: 'townApproval' },
    },
    townApproval: {
      // Without a time limit: it waits apart from the work that is supervised.
      name: '调解失败审批',
      at: 'township',
      roles: ['townLeader'],
      todo: 'MDJF_SP',
      moves: { agree: { to: 'townTriage', last: true }, back: 'townUnit' },
      usual: () => ({ note: '两次组织双方调解，对赔偿金额分歧较大，未能达成一致。' }),
    },
    countyTriage: {
      name: '县级综治中心研判分流',
      at: 'county',
      roles: ['countyCentre'],
      todo: 'MDJF_BL',
      days: 3,
      moves: { propose: 'countyReview' },
    },
    countyReview: {
      name: '县委政法委副书记审核',
      at: 'county',
      roles: ['countyDeputy'],
      todo: 'MDJF_BL',
      days: 2,
      moves: { down: 'townTriage', assign: 'countyUnit', secretary: 'countySecretary' },
      usual: countyProposal,
    },
    countySecretary: {
      name: '县委政法委书记上报审核',
      at: 'county',
      roles: ['countySecretary'],
      todo: 'MDJF_BL',
      days: 2,
      moves: { up: 'prefectureTriage' },
    },
    countyUnit: {
      name: '县级部门办理',
      at: 'county',
      units: true,
      todo: 'MDJF_BL',
      days: 10,
      moves: { settle: 'end', fail: { to: 'countyTriage', last: true } },
    },
    prefectureTriage: {
      name: '州级综治中心研判分流',
      at: 'prefecture',
      roles: ['prefectureCentre'],
      todo: 'MDJF_BL',
      days: 3,
      moves: { down: 'countyTriage', assign: 'prefectureUnit' },
    },
    prefectureUnit: {
      name: '州级部门办理',
      at: 'prefecture',
      units: true,
      todo: 'MDJF_BL',
      days: 15,
      moves: { settle: 'end', fail: { to: 'prefectureTriage', last: true } },
    },
  },
  words: {
    propose: '研判分流',
    refuse: '不予受理',
    lead: '转分管领导办理',
    secretary: '提请上报',
    assign: '交办',
    down: '下派',
    up: '上报',
    settle: '调解成功',
    fail: '调解失败',
    agree: '同意调解失败',
    back: '退回继续调解',
  },
  title: ({ name }) => name,
  regionCode: ({ happenRegionCode }) => happenRegionCode,
  // The registration date, not the moment at which the dispute entered the flow.
  start: ({ registDate }) => registDate,
  // The user who registered the dispute must still exist in the world, as nothing here catches a
  // missing one.
  reporter: (world, { userId }) => users(world).get(userId)!,
  payload: rowOf,
  reminder: {
    todo: 'MDJF_RECIVE_CDB',
    payload: reminderOf,
    usual: '该矛盾纠纷已超过办理时限，请抓紧调处并反馈。',
  },
  // Keeps the dispute in line with its flow. Entering the first step has no earlier step behind it
  // and gives status 1 and flow status 1; a proposal then makes the status 2. Settling gives 0 and
  // 2, while a refusal at triage gives 0 and 0.
  reached(dispute, step, by) {
    // The constant being defined is used inside its own definition, so this must not run before
    // defineFlow has returned.
    dispute.currFlowStageDesc = step === 'end' ? '' : flow.nameOf(step)
    dispute.status = step === 'end' ? 0 : by ? 2 : 1
    // What is not accepted has neither succeeded nor failed.
    dispute.flowStatus = step !== 'end' ? 1 : by?.done?.move === 'settle' ? 2 : 0
  },
  // Puts the disputes that a new world already holds somewhere into the flow, so that the to-do
  // lists are not empty at the start.
  seed(world, random, bring) {
    // One after the other, so that every township has some of each. What the public reports waits to be accepted.
    let turn = 0
    for (const dispute of disputes(world)) {
      // Mediated drafts (-1), archived disputes (0) and those with status 1 get no step here.
      if (dispute.status !== 2) continue
      const isPublic = dispute.reportStatusCategory === FROM_PUBLIC
      // The turn advances for disputes that are not the public's, so public ones in between do not
      // make it skip a step. The remainder starts again at the first name after the last.
      const step = isPublic ? 'townTriage' : flow.names[turn++ % flow.names.length]!
      // The step began between 1 hour and 8 days ago, but never before registration. A dispute
      // registered 48 hours ago that draws 100 hours starts at its registration; one that draws 30
      // starts 30 hours ago. Ages beyond two or three days let the shorter time limits run out, so
      // there is something to supervise.
      const since = Math.max(
        new Date(dispute.registDate).getTime(),
        world.now() - random.int(1, 8 * 24) * (DAY / 24),
      )
      bring(dispute, step, since)
    }
  },
})
export default flow
