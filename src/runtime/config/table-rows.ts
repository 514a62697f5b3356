/**
 * Rows of the tables that the runtime reads itself, with the columns that it needs. A room that reads more of one of
 * them adds its columns to the row's interface here.
 */

export interface ErrCodeRow {
  ErrorWords_l: string;
}

export interface RechargeRow {
  id: number;
  amount: number;
  channelid: number;
}

export interface CheckNameRow {
  Word: string;
}

export interface AudioVolumeRow {
  Audio_name: string;
  Audio_volume: number;
}

export interface PushMessageRow {
  id: number;
  title: string;
  desc_l: string;
  level: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    err_code: ErrCodeRow;
    recharge_data: RechargeRow;
    checkname_data: CheckNameRow;
    audio_volume: AudioVolumeRow;
    push_message_data: PushMessageRow;
  }
}
