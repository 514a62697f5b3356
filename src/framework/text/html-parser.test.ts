/*
 * Feeds small markup strings to `parse` and compares the runs it gives, from nested styles to a
 * text that can't be read.
 */
import { expect, test, vi } from "vitest";
import { Color } from "./color";
import { parse } from "./html-parser";
import { getColorHtmlStr } from "./strings";

test("tags nest: what one leaves out comes from the tag around it", () => {
  // Double quotes, single quotes and a bare value all occur here, so each alternative of the
  // attribute pattern is used once or more.
  const html = `普通<font color="#ff0000" size=24>红<font textcolor='0x00ff00' b="true">绿</font>红</font><u>线</u>`;
  expect(parse(html)).toEqual([
    { text: "普通" },
    { text: "红", color: 0xff0000, size: 24 },
    { text: "绿", color: 0x00ff00, size: 24, bold: true },
    { text: "红", color: 0xff0000, size: 24 },
    { text: "线", underline: true },
  ]);
});

test("colours in decimal, links and entities", () => {
  expect(parse(getColorHtmlStr("3/5", Color.ColorKeywords.q_red))).toEqual([{ text: "3/5", color: 0xeb3535 }]);
  expect(parse(`<a href="event:a&amp;b" target="x">&lt;你&gt;</a><br/>`)).toEqual([
    { text: "<你>", href: "event:a&b", target: "x" },
    { text: "\n" },
  ]);
});

test("a tag without an end gives nothing to show, and a report", () => {
  // A broken text is reported twice, first the failure's message and then the text itself, so the
  // check below looks at the last call.
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  expect(parse("a < b")).toBeNull();
  expect(report).toHaveBeenLastCalledWith("TAMSK [HTMLParser],a < b");
});
