/**
 * Types the package's default export: text in, hex digest out.
 */
declare module "blueimp-md5" {
  export default function md5(text: string): string;
}
