;; Gives pixels whose colours were multiplied by their opacity their full colours back, four at a time.
;; After a change: wat2wasm unpremultiply.wat, and its output as base64 into fastKernel.ts.
(module
  (memory (export "memory") 1)

  (func $channel (param $pixels v128) (param $factor v128) (param $shift i32) (result v128)
    (i32x4.shl
      (i32x4.min_u
        (i32x4.shr_u
          (i32x4.add
            (i32x4.mul
              (v128.and (i32x4.shr_u (local.get $pixels) (local.get $shift)) (v128.const i32x4 255 255 255 255))
              (local.get $factor))
            (v128.const i32x4 128 128 128 128))
          (i32.const 8))
        (v128.const i32x4 255 255 255 255))
      (local.get $shift)))

  (func $convert (param $pixels v128) (result v128)
    (local $alpha v128)
    (local $factor v128)
    (local.set $alpha (i32x4.shr_u (local.get $pixels) (i32.const 24)))
    (if (i32x4.all_true (i32x4.eq (local.get $alpha) (v128.const i32x4 255 255 255 255)))
      (then (return (local.get $pixels))))
    (if (i32x4.all_true (i32x4.eq (local.get $alpha) (v128.const i32x4 0 0 0 0)))
      (then (return (v128.const i32x4 0 0 0 0))))
    (local.set $factor
      (i32x4.trunc_sat_f32x4_u
        (f32x4.nearest
          (f32x4.div (v128.const f32x4 65280 65280 65280 65280) (f32x4.convert_i32x4_u (local.get $alpha))))))
    (v128.and
      (i32x4.ne (local.get $alpha) (v128.const i32x4 0 0 0 0))
      (v128.or
        (v128.or
          (call $channel (local.get $pixels) (local.get $factor) (i32.const 0))
          (call $channel (local.get $pixels) (local.get $factor) (i32.const 8)))
        (v128.or
          (call $channel (local.get $pixels) (local.get $factor) (i32.const 16))
          (i32x4.shl (local.get $alpha) (i32.const 24))))))

  ;; Offsets and strides in bytes, width and height in pixels.
  (func (export "unpremultiply")
    (param $from i32) (param $fromStride i32) (param $to i32) (param $toStride i32)
    (param $width i32) (param $height i32)
    (local $read i32) (local $write i32) (local $left i32)
    (block $done
      (loop $row
        (br_if $done (i32.eqz (local.get $height)))
        (local.set $read (local.get $from))
        (local.set $write (local.get $to))
        (local.set $left (local.get $width))
        (block $few
          (loop $four
            (br_if $few (i32.lt_u (local.get $left) (i32.const 4)))
            (v128.store align=4 (local.get $write) (call $convert (v128.load align=4 (local.get $read))))
            (local.set $read (i32.add (local.get $read) (i32.const 16)))
            (local.set $write (i32.add (local.get $write) (i32.const 16)))
            (local.set $left (i32.sub (local.get $left) (i32.const 4)))
            (br $four)))
        (block $end
          (loop $one
            (br_if $end (i32.eqz (local.get $left)))
            (v128.store32_lane 0 (local.get $write) (call $convert (v128.load32_zero (local.get $read))))
            (local.set $read (i32.add (local.get $read) (i32.const 4)))
            (local.set $write (i32.add (local.get $write) (i32.const 4)))
            (local.set $left (i32.sub (local.get $left) (i32.const 1)))
            (br $one)))
        (local.set $from (i32.add (local.get $from) (local.get $fromStride)))
        (local.set $to (i32.add (local.get $to) (local.get $toStride)))
        (local.set $height (i32.sub (local.get $height) (i32.const 1)))
        (br $row)))))
