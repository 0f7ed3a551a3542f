/**
 * Evaluates layout expressions in three steps: the text is split into numbers and operators,
 * reordered into reverse Polish notation by priority, and reduced on a stack. `calculate` checks
 * the brackets first, because the reordering step would silently drop an unmatched closing one.
 * Operands reach `convert` as raw text, including any spaces, and an operand converted to NaN ends
 * in an error instead of a result.
 */
type Token = number | string;

const OPERATORS = '#@+-*/()';

const PRIORITIES: Readonly<Record<string, number>> = {
  '*': 3,
  '/': 3,
  '+': 2,
  '-': 2,
  '(': 1,
  ')': 1,
  '@': 0,
  '#': 0,
};

const isOperator = (token: Token | undefined) => typeof token === 'string' && OPERATORS.includes(token);

/**
 * Arithmetic for layouts. In addition to the usual operators, "@" gives the larger and "#" the smaller of two
 * values.
 */
export class TreeCalculator {
  /** Calculates an expression. The caller converts the operands, which may be numbers, lengths or names. */
  static calculate(expression: string, convert: (operand: string) => number): number {
    TreeCalculator.isInputCorrect(expression);
    const tokens = TreeCalculator.getCalculationArray(expression, convert);
    return TreeCalculator.calculateReversedPolishNotation(
      TreeCalculator.convertToReversePolishNotation(tokens),
    );
  }

  static isInputCorrect(expression: string): void {
    if (!expression) throw new Error(`Arrived empty input = '${expression}`);
    const count = (text: string) => TreeCalculator.countRepetitionsNumber(expression, text);
    if (count('(') !== count(')')) {
      throw new Error(
        `Arrived input = '${expression}' with incorrect brackets (openBrackets != closeBrackets)`,
      );
    }
    if (!TreeCalculator.isCorrectBracketOrder(expression)) {
      throw new Error(`Arrived input = '${expression}' with incorrect brackets order`);
    }
    if (count('()')) throw new Error(`Arrived input = '${expression}' with empty brackets - ()`);
  }

  static countRepetitionsNumber(text: string, part: string): number {
    return text.split(part).length - 1;
  }

  /**
   * Equal counts aren't enough: ")1+2(" has one bracket of each kind and fails here at the first
   * character.
   */
  static isCorrectBracketOrder(expression: string): boolean {
    let open = 0;
    for (const character of expression) {
      if (character === '(') open++;
      if (character === ')' && --open < 0) return false;
    }
    return true;
  }

  static getCalculationArray(expression: string, convert: (operand: string) => number): Token[] {
    const tokens: Token[] = [];
    for (const part of expression.match(/[#@+\-*/()]|[^#@+\-*/()]+/g) ?? []) {
      if (isOperator(part)) {
        tokens.push(part);
        continue;
      }
      const value = convert(part);
      // After another operator, a minus is a sign. After a closing bracket, it subtracts.
      const isSigned = tokens.at(-1) === '-' && isOperator(tokens.at(-2)) && tokens.at(-2) !== ')';
      // Replaces the minus with a negative number: "2*-3" becomes 2, *, -3. A minus at the very
      // start has no token before it and stays an operator.
      if (isSigned) tokens.pop();
      tokens.push(isSigned ? -value : value);
    }
    return tokens;
  }

  static convertToReversePolishNotation(tokens: readonly Token[]): Token[] {
    if (!tokens.length) throw new Error('Arrived empty array');
    const output: Token[] = [];
    const stack: string[] = [];
    for (const token of tokens) {
      // A NaN operand isn't output but treated as an unknown operator, so it throws when its
      // priority is compared, or later in `simpleCalculation`.
      if (typeof token === 'number' && !Number.isNaN(token)) {
        output.push(token);
      } else if (token === '(') {
        stack.push(token);
      } else if (token === ')') {
        while (stack.length && stack.at(-1) !== '(') output.push(stack.pop()!);
        stack.pop();
      } else {
        const operator = String(token);
        while (stack.length && stack.at(-1) !== '(') {
          const priority = TreeCalculator.getOperatorsPriority(stack.at(-1)!);
          // Equal priorities leave the stack first, which makes operators work from the left:
          // "8-3-2" becomes 8 3 - 2 -, so 3 and not 7. In "10-3#4" the minus goes first, too,
          // giving 7#4 = 4.
          if (priority < TreeCalculator.getOperatorsPriority(operator)) break;
          output.push(stack.pop()!);
        }
        stack.push(operator);
      }
    }
    return output.concat(stack.toReversed());
  }

  static getOperatorsPriority(operator: string): number {
    const priority = PRIORITIES[operator];
    if (priority === undefined) throw new Error('Arrived wrong operator');
    return priority;
  }

  static calculateReversedPolishNotation(tokens: readonly Token[]): number {
    const stack: number[] = [];
    for (const token of tokens) {
      if (typeof token === 'number') {
        stack.push(token);
        continue;
      }
      // A missing operand counts as 0. This is how a leading minus works: "-5+3" becomes 5 - 3 +,
      // so 0-5 = -5 and then -2.
      const right = stack.pop() ?? 0;
      stack.push(TreeCalculator.simpleCalculation(stack.pop() ?? 0, token, right));
    }
    // Two values without an operator between them, as in "2(3)", leave two numbers here.
    if (stack.length !== 1) throw new Error('Something wrong happened in calculations');
    return stack[0]!;
  }

  static simpleCalculation(left: number, operator: string, right: number): number {
    switch (operator) {
      case '*':
        return left * right;
      case '/':
        return left / right;
      case '+':
        return left + right;
      case '-':
        return left - right;
      case '@':
        return Math.max(left, right);
      case '#':
        return Math.min(left, right);
    }
    throw new Error('Arrived wrong operation value');
  }
}
