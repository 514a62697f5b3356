export enum IncanterGearUp {
  PutOn = 1,
  TakeOff = 2,
  Fill = 3,
  TakeAllOff = 4,
  Show = 5,
}
