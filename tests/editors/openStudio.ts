import type { BrowserContext, Page } from 'playwright-core';
import type { RunningSystem } from '../lib/startSystem.ts';

/** The editors in a window of their own. */
export async function openEditors(
  context: BrowserContext,
  { url }: Pick<RunningSystem, 'url'>,
): Promise<Page> {
  const page = await context.newPage();
  await page.goto(`${url}#/panel/theme-editor`);
  return page;
}

/** Begins a graphic from a template, as somebody does who knows its name. */
export async function beginFrom(page: Page, template: string): Promise<void> {
  await page.getByRole('search').getByRole('textbox').fill(template);
  await page.getByRole('button', { name: 'Search templates for' }).click();
  await page.getByRole('heading', { name: 'Templates', exact: true }).waitFor();
  const card = page.getByRole('button', { name: template }).first();
  // Those that look like what the program draws itself are folded away.
  const fold = page.getByRole('button', { name: 'Built-in graphics' });
  await card.or(fold).first().waitFor();
  if (!(await card.isVisible())) await fold.click();
  await card.click();
  await elementNamed(page, 'CAR').waitFor();
}

/** On the canvas, by its words or its type. */
export const elementNamed = (page: Page, name: string) =>
  page.getByRole('application').getByRole('button', { name, exact: true }).first();
