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
  await page.getByRole('textbox').first().fill(template);
  const templates = page.getByRole('region', { name: 'Templates' });
  await templates.getByRole('button', { name: template }).first().click();
  await elementNamed(page, 'CAR').waitFor();
}

/** On the canvas, by its words or its type. */
export const elementNamed = (page: Page, name: string) =>
  page.getByRole('application').getByRole('button', { name, exact: true }).first();
