const colors = ['#0081c6', '#159e58', '#f8971d', '#e0453e', '#a7005a', '#4fb2df'];

interface Scrap {
  x: number;
  y: number;
  speedX: number;
  speedY: number;
  turn: number;
  color: string;
}

/**
 * Shows a burst of confetti between the backdrop and the card of a dialog. Returns a function that
 * removes the confetti.
 */
export function throwConfetti(dialog: HTMLElement) {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = 'position:fixed;inset:0;z-index:5;pointer-events:none';
  canvas.ariaHidden = 'true';
  canvas.width = innerWidth;
  canvas.height = innerHeight;
  const context = canvas.getContext('2d');
  if (!context || matchMedia('(prefers-reduced-motion: reduce)').matches) return () => undefined;
  dialog.shadowRoot?.append(canvas);

  const scraps = Array.from({ length: 300 }, (): Scrap => {
    const angle = ((Math.random() - 0.5) * 100 - 90) * (Math.PI / 180);
    const speed = (0.4 + Math.random() * 0.9) * Math.min(28, innerHeight / 28);
    return {
      x: innerWidth / 2,
      y: innerHeight * 0.6,
      speedX: Math.cos(angle) * speed,
      speedY: Math.sin(angle) * speed,
      turn: Math.random() * 6,
      color: colors[Math.floor(Math.random() * colors.length)],
    };
  });

  const start = performance.now();
  let previous = start;
  let frame = requestAnimationFrame(draw);

  function draw(now: number) {
    const steps = Math.min(3, (now - previous) / 16.7);
    previous = now;
    const remaining = 1 - (now - start) / 3200;
    if (remaining <= 0) return canvas.remove();
    context!.clearRect(0, 0, canvas.width, canvas.height);
    context!.globalAlpha = Math.min(1, remaining * 2);
    for (const scrap of scraps) {
      scrap.speedX *= 0.97 ** steps;
      scrap.speedY = scrap.speedY * 0.97 ** steps + 0.28 * steps;
      scrap.x += scrap.speedX * steps;
      scrap.y += scrap.speedY * steps;
      scrap.turn += 0.11 * steps;
      context!.fillStyle = scrap.color;
      context!.setTransform(1, 0, 0, Math.cos(scrap.turn * 2), scrap.x, scrap.y);
      context!.rotate(scrap.turn);
      context!.fillRect(-4, -3, 8, 6);
    }
    context!.resetTransform();
    frame = requestAnimationFrame(draw);
  }

  return () => {
    cancelAnimationFrame(frame);
    canvas.remove();
  };
}
