/** A refusal that a person can read: its status, its code, and a Turkish sentence. */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string;

  /**
   * The gateway tells refusals from faults by this class: a frame handler that throws one leaves
   * no line in the log, any other error does.
   */
  constructor(status: number, code: string, message: string) {
    super(message);
    this.status = status;
    this.code = code;
  }
}

/**
 * These make the refusal and leave the throwing to the caller. Where no sentence is preset, the
 * caller must say what was wrong.
 */
export const invalid = (message: string) => new Refusal(400, 'invalid', message);
export const unauthorized = (message = 'Oturumun geçersiz. Yeniden giriş yap.') =>
  new Refusal(401, 'unauthorized', message);
export const forbidden = (message = 'Bunun için iznin yok.') => new Refusal(403, 'forbidden', message);
export const notFound = (message = 'Bulunamadı.') => new Refusal(404, 'not_found', message);
export const conflict = (message: string) => new Refusal(409, 'conflict', message);
export const tooLarge = (message: string) => new Refusal(413, 'too_large', message);
export const rateLimited = (message = 'Çok hızlı gidiyorsun. Biraz sonra tekrar dene.') =>
  new Refusal(429, 'rate_limited', message);
