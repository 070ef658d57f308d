// Numbers that are typed as a sum: "120+16", "1920/3", "(44-4)*2".
import { readNumber } from '../texts/numbers.ts';

/** A longer text is no number that somebody types. */
const MAX_LENGTH = 120;
const MAX_DEPTH = 16;
/** 0.1+0.2 is 0.3. */
const DECIMALS = 9;

type Token = number | '+' | '-' | '*' | '/' | '(' | ')';

/** Null for what is no sum of numbers. */
export function parseFormula(text: string, decimalComma: boolean): number | null {
  const tokens = text.length <= MAX_LENGTH ? tokensOf(text.trim(), decimalComma) : null;
  if (!tokens || tokens.length === 0) return null;
  const rest = [...tokens];
  const value = sumOf(rest, 0);
  return rest.length === 0 && Number.isFinite(value) ? Number(value.toFixed(DECIMALS)) : null;
}

/** Whether more has to come before it can be one: nobody wants to hear of a fault while he types. */
export function isUnfinishedFormula(text: string): boolean {
  if (!/^[\d\s.,()+\-−*/]+$/.test(text)) return false;
  return /[-−+*/(]\s*$/.test(text) || text.split('(').length > text.split(')').length;
}

/** With blanks where they part thousands: "1 200". */
const number = /[\d.,'’]+(?:\s\d{3}(?!\d))*/y;

function tokensOf(text: string, decimalComma: boolean): Token[] | null {
  const tokens: Token[] = [];
  let at = 0;
  while (at < text.length) {
    const letter = text[at] as string;
    const sign = letter === '−' ? '-' : letter;
    if (' \t'.includes(letter)) at += 1;
    else if ('+-*/()'.includes(sign)) {
      tokens.push(sign as Token);
      at += 1;
    } else {
      number.lastIndex = at;
      const [digits = ''] = number.exec(text) ?? [];
      const value = readNumber(digits, decimalComma);
      if (value === null) return null;
      tokens.push(value);
      at += digits.length;
    }
  }
  return tokens;
}

// Each takes what it reads from the front of the list. NaN: it can't be read, and spoils whatever it stands in.

function sumOf(rest: Token[], depth: number): number {
  let sum = productOf(rest, depth, true);
  for (let sign = rest[0]; sign === '+' || sign === '-'; sign = rest[0]) {
    rest.shift();
    const next = productOf(rest, depth, false);
    sum += sign === '+' ? next : -next;
  }
  return sum;
}

function productOf(rest: Token[], depth: number, maySign: boolean): number {
  let product = factorOf(rest, depth, maySign);
  for (let sign = rest[0]; sign === '*' || sign === '/'; sign = rest[0]) {
    rest.shift();
    const next = factorOf(rest, depth, true);
    // Also 0/0, and a division by 0 that is divided again.
    product = sign === '*' ? product * next : next === 0 ? Number.NaN : product / next;
  }
  return product;
}

function factorOf(rest: Token[], depth: number, maySign: boolean): number {
  if (maySign && (rest[0] === '+' || rest[0] === '-')) {
    const sign = rest.shift();
    const value = primaryOf(rest, depth);
    return sign === '-' ? -value : value;
  }
  return primaryOf(rest, depth);
}

function primaryOf(rest: Token[], depth: number): number {
  const token = rest.shift();
  if (typeof token === 'number') return token;
  if (token !== '(' || depth >= MAX_DEPTH) return Number.NaN;
  const value = sumOf(rest, depth + 1);
  return rest.shift() === ')' ? value : Number.NaN;
}
