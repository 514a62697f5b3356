type Answer = (value: any) => void;

/** The native shell's one way in: an action of a plugin service, with its arguments. */
export type ShellCall = (
  success: Answer,
  failure: Answer | null,
  service: string,
  action: string,
  args: readonly unknown[],
) => void;

let shell: ShellCall | null = null;

/** The launcher hands the shell over when the client runs in one. */
export function setShell(call: ShellCall): void {
  shell = call;
}

/** Outside a native shell nothing happens, and no answer comes. */
export const callShell: ShellCall = (...call) => shell?.(...call);
