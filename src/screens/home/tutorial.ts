import { tutorial as driver } from "#uikit";

type Driver = NonNullable<ReturnType<typeof driver>>;

/** What only the home screen asks of the tutorial. */
interface HomeTutorial extends Driver {
  /** The tutorial knows the main face. */
  readonly isOpenMainface: boolean;
  isShowEffect: boolean;
  jumpId: number;
  /** Sends a finished step together with the request that finishes it. */
  sendMessage(request: Uint8Array, messageId: number, chapter: number, step: number, stepAside?: boolean): void;
}

/** The tutorial, while it runs. */
export const tutorial = () => driver() as HomeTutorial | undefined;
