/** An error response of a web service. */
export class ApiError extends Error {
  /** The texts for a status if the request has no text of its own. */
  static readonly TEXTS: Readonly<Record<number, string>> = {
    400: 'Bad Request',
    401: 'Unauthorized',
    403: 'Forbidden',
    404: 'Not Found',
    500: 'Internal Server Error',
    502: 'Bad Gateway',
    503: 'Service Unavailable',
  };

  readonly url: string;
  readonly status: number;
  readonly statusText: string;
  /** A record if the response was JSON, otherwise a text. */
  readonly body: unknown;

  constructor(
    readonly request: unknown,
    answer: { url: string; status: number; statusText: string; body: unknown },
    message: string,
  ) {
    super(message);
    this.name = 'ApiError';
    this.url = answer.url;
    this.status = answer.status;
    this.statusText = answer.statusText;
    this.body = answer.body;
  }
}
