export enum MailOpt {
  List = 1,
  Claim = 2,
  Send = 3,
  Read = 4,
  SendToGuild = 5,
  Delete = 7,
}

export enum MailRefusal {
  NoSuchPerson = 1102,
  Empty = 1000027,
}
