// The one source of chance. Its whole state is `seed`, a signed 32-bit number, so whoever stores it can go on later,
// and the game and the server draw the same from the same seed.
function Random(seed) {
  this.seed = seed | 0;
}

// From 0 up to, but not including, 1.
Random.prototype.next = function () {
  this.seed = (this.seed + 0x6d2b79f5) | 0;
  let bits = Math.imul(this.seed ^ (this.seed >>> 15), this.seed | 1);
  bits ^= bits + Math.imul(bits ^ (bits >>> 7), bits | 61);
  return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
};

Random.prototype.pick = function (rows) {
  return rows[Math.floor(this.next() * rows.length)];
};

// Up to `count` different rows.
Random.prototype.pickSome = function (rows, count) {
  const left = rows.slice();
  const picked = [];
  while (picked.length < count && left.length > 0) {
    picked.push(left.splice(Math.floor(this.next() * left.length), 1)[0]);
  }
  return picked;
};

// Each row has a `percent`; together they make 100.
Random.prototype.pickByPercent = function (rows) {
  let left = this.next() * 100;
  return rows.find((row) => (left -= row.percent) < 0);
};
