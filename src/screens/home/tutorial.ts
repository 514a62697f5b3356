import { tutorial as driver } from "#uikit";

type Driver = NonNullable<ReturnType<typeof driver>>;

/** What only the home screen asks of the tutorial. */
interface HomeTutorial extends Driver {
  /** The tutorial knows the main face. */
  readonly isOpenMainface: boolean;
  isShowEffect: boolean;
  jumpId: number;
}

/** The tutorial, while it runs. */
export const tutorial = () => driver() as HomeTutorial | undefined;
