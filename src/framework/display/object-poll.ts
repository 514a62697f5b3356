/** Hands out objects of one class. Each is new: its users set every field anyway, so nothing is gained by reuse. */
export class ObjectPoll<T> {
  maxPoolNum = 16;

  constructor(readonly classRefer: new () => T) {}

  getObject(): T {
    return new this.classRefer();
  }

  retrieve(_obj: T, _keep = false): void {}

  recycle(obj: T): T {
    return obj;
  }

  dispose(): void {}
}
