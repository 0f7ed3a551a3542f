/*
 * Evaluates a boolean expression in four steps: it checks the brackets, splits the text into
 * operands and operators, sorts them into postfix order and computes the result with a stack. The
 * operands are converted while the text is split, so every operand is read even if the result
 * doesn't depend on it. Converted operands are texts from then on, and each operator turns them
 * into numbers or booleans as it needs. Malformed input throws an error instead of giving false.
 */
import { QVLog } from '../core/log/QVLog';
import { StringUtils } from '../core/utils/StringUtils';

/** Priorities of operators and brackets. Higher ones are evaluated first. */
const PRIORITIES: Readonly<Record<string, number>> = {
  '[+]': 5,
  '[-]': 5,
  '[==]': 4,
  '[!=]': 4,
  '[>=]': 4,
  '[m=]': 4,
  '[more=]': 4,
  '[<=]': 4,
  '[l=]': 4,
  '[less=]': 4,
  '[>]': 4,
  '[more]': 4,
  '[<]': 4,
  '[less]': 4,
  '[has]': 4,
  '[and]': 3,
  '[or]': 2,
  '(': 1,
  ')': 1,
};

/**
 * Escapes whatever isn't a letter or one of "=<>!". The order of the alternatives doesn't matter,
 * because the closing bracket keeps "[<]" from matching inside "[<=]".
 */
const PATTERN_OPERATION_MARK = new RegExp(
  `(${Object.keys(PRIORITIES)
    .map(mark => mark.replace(/[^a-z=<>!]/g, '\\$&'))
    .join('|')})`,
);

/** Operand or operator. They are separate, so that a value that looks like an operator stays a value. */
type Token = { readonly mark: string } | { readonly value: unknown };

/** Returns the value of an operand. */
export type OperandConverter = (operand: string) => unknown;

/** Evaluates boolean expressions of configurations. The caller defines what the operands mean. */
export class ConditionCalculator {
  /** Throws an error if the expression is malformed. Converts all operands, from left to right. */
  static calculate(expression: string, converter: OperandConverter): boolean {
    checkInput(expression);
    const tokens = getTokens(expression, converter);
    if (!tokens.length) throw new Error('Arrived empty array');
    return evaluate(convertToReversePolishNotation(tokens));
  }

  /**
   * Converts a value for use in a condition. Texts, numbers, booleans and lists of them stay. Other objects
   * become true.
   */
  static castToSimpleData(value: unknown): unknown {
    // Undefined would become the non-empty text "undefined" in `getTokens` and count as true, so
    // an empty value becomes 0.
    if (value == null || Number.isNaN(value)) return 0;
    if (typeof value !== 'object') return value;
    // Only the first item decides: a list that starts with a text stays, even if an object
    // follows. An empty list becomes true.
    return Array.isArray(value) && value.length > 0 && typeof value[0] !== 'object' ? value : true;
  }
}

function checkInput(expression: string): void {
  if (!expression) throw new Error(`Arrived empty input = '${expression}`);
  if (!/[()]/.test(expression)) return;
  const input = `Arrived input = '${expression}' with`;
  // Both lengths are one more than the number of brackets, so they can be compared directly.
  const opened = expression.split('(').length;
  if (opened !== expression.split(')').length) {
    throw new Error(`${input} incorrect brackets (openBrackets != closeBrackets)`);
  }
  // Equal numbers aren't enough: in ")a(" the depth falls to -1 at the first character.
  let depth = 0;
  for (const character of expression) {
    if (character === '(') depth++;
    else if (character === ')' && --depth < 0) throw new Error(`${input} incorrect brackets order`);
  }
  // Brackets vanish in the postfix order, so "a[and]()" would otherwise be computed as an operator
  // with a missing operand.
  if (expression.includes('()')) throw new Error(`${input} empty brackets - ()`);
}

function getTokens(expression: string, converter: OperandConverter): Token[] {
  const tokens: Token[] = [];
  // The pattern has a group, so the result alternates between operands and operators.
  expression.split(PATTERN_OPERATION_MARK).forEach((part, index) => {
    if (index % 2) tokens.push({ mark: part });
    else if (part) {
      // The "!" belongs to one operand and not to a bracket. In "!(a[or]b)" it forms an operand of
      // its own, and the surplus value makes `evaluate` throw.
      const denied = part.startsWith('!');
      const value = converter(denied ? part.slice(1) : part);
      // A list becomes its items joined by commas, so [10, 20] is "10,20" and "[has]" looks for a
      // part of this text.
      tokens.push({ value: String(denied ? !value : value) });
    }
  });
  return tokens;
}

/**
 * Sorts the tokens so that each operator follows its operands. "1[or]0[and]0" becomes 1, 0, 0,
 * "[and]", "[or]", because "[and]" has the higher priority.
 */
function convertToReversePolishNotation(tokens: readonly Token[]): Token[] {
  const output: Token[] = [];
  const marks: string[] = [];
  for (const token of tokens) {
    if (!('mark' in token)) output.push(token);
    else if (token.mark === '(') marks.push(token.mark);
    else {
      const priority = PRIORITIES[token.mark]!;
      // Taking operators of equal priority as well makes them run from left to right. The ")" has
      // a lower priority than any operator, so it moves everything back to its "(" to the output.
      while (marks.length && marks.at(-1) !== '(' && PRIORITIES[marks.at(-1)!]! >= priority) {
        output.push({ mark: marks.pop()! });
      }
      // Removes the matching "(". Brackets never get into the output, because `checkInput` made
      // sure that they are balanced.
      if (token.mark === ')') marks.pop();
      else marks.push(token.mark);
    }
  }
  while (marks.length) output.push({ mark: marks.pop()! });
  return output;
}

function evaluate(tokens: readonly Token[]): boolean {
  const values: unknown[] = [];
  for (const token of tokens) {
    if ('value' in token) values.push(token.value);
    else {
      const right = values.pop();
      // An operator at the start has no left operand. False counts as 0 in a calculation, so
      // "[-]5" gives -5.
      const left = values.length ? values.pop() : false;
      values.push(simpleCalculation(left, token.mark, right));
    }
  }
  // Operands without an operator between them leave more than one value.
  if (values.length !== 1) throw new Error('Something wrong happened in calculations');
  const [result] = values;
  // A lone operand is still a text, and the texts "false" and "0" would be truthy.
  return result === 'false' || result === '0' ? false : !!result;
}

function simpleCalculation(left: unknown, mark: string, right: unknown): unknown {
  switch (mark) {
    case '[+]':
      return convertToNumber(left) + convertToNumber(right);
    case '[-]':
      return convertToNumber(left) - convertToNumber(right);
    case '[and]':
      return convertToBoolean(left) && convertToBoolean(right);
    case '[or]':
      return convertToBoolean(left) || convertToBoolean(right);
    case '[has]':
      // Operands are texts, so only the result of another operation, such as "(5[>]3)", reaches
      // the warning. Null then counts as false.
      if (typeof left === 'string') return left.includes(String(right));
      QVLog.warn(`HAS operator: ${typeof left} is not array.`, ConditionCalculator);
      return null;
  }
  // The remaining operators are comparisons. They are passed on without their brackets, so "[>=]"
  // becomes ">=".
  return StringUtils.compare(left, mark.slice(1, -1), right);
}

function convertToNumber(operand: unknown): number {
  // The result of a comparison is a real boolean and counts as 1 or 0, but the text "true" isn't a
  // number and throws.
  const number = Number(operand);
  if (Number.isNaN(number)) throw new Error(`This '${String(operand)}' cannot be converted to number.`);
  return number;
}

function convertToBoolean(operand: unknown): boolean {
  if (typeof operand !== 'string') return !!operand;
  if (operand === 'true' || operand === 'false') return operand === 'true';
  // A numeric text counts by its value, so "0.0" is false. Other texts, such as "abc", are true.
  const number = Number(operand);
  return Number.isNaN(number) ? operand !== '' : number !== 0;
}
