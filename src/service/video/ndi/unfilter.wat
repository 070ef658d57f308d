;; Gives the rows of a PNG their pixels back, and puts blue first. A row there holds only its differences from what
;; stands left of it or above, after a byte that says which.
;; After a change: wat2wasm unfilter.wat, and its output as base64 into pngReader.ts.
(module
  (memory (export "memory") 1)

  (func $blueFirst (param $pixels v128) (result v128)
    (i8x16.shuffle 2 1 0 3 6 5 4 7 10 9 8 11 14 13 12 15 (local.get $pixels) (local.get $pixels)))

  (func $average (param $a v128) (param $b v128) (result v128)
    (i8x16.sub
      (i8x16.avgr_u (local.get $a) (local.get $b))
      (v128.and
        (v128.xor (local.get $a) (local.get $b))
        (v128.const i8x16 1 1 1 1 1 1 1 1 1 1 1 1 1 1 1 1))))

  ;; Whichever of left, up and their corner lies nearest to left + up - corner.
  (func $nearest (param $left v128) (param $up v128) (param $corner v128) (result v128)
    (local $toLeft v128)
    (local $toUp v128)
    (local $toCorner v128)
    (local.set $left (i16x8.extend_low_i8x16_u (local.get $left)))
    (local.set $up (i16x8.extend_low_i8x16_u (local.get $up)))
    (local.set $corner (i16x8.extend_low_i8x16_u (local.get $corner)))
    (local.set $toLeft (i16x8.sub (local.get $up) (local.get $corner)))
    (local.set $toUp (i16x8.sub (local.get $left) (local.get $corner)))
    (local.set $toCorner (i16x8.abs (i16x8.add (local.get $toLeft) (local.get $toUp))))
    (local.set $toLeft (i16x8.abs (local.get $toLeft)))
    (local.set $toUp (i16x8.abs (local.get $toUp)))
    (local.set $up
      (v128.bitselect
        (local.get $up) (local.get $corner) (i16x8.le_s (local.get $toUp) (local.get $toCorner))))
    (local.set $left
      (v128.bitselect
        (local.get $left)
        (local.get $up)
        (i16x8.le_s (local.get $toLeft) (i16x8.min_s (local.get $toUp) (local.get $toCorner)))))
    (i8x16.narrow_i16x8_u (local.get $left) (local.get $left)))

  ;; Before the first row of the target there has to be one of zeros. Width and height in pixels.
  (func (export "unfilter") (param $from i32) (param $to i32) (param $width i32) (param $height i32)
    (local $filter i32)
    (local $todo i32)
    (local $above i32)
    (local $left v128)
    (local $up v128)
    (local $corner v128)
    (local $guess v128)
    (local.set $above (i32.sub (local.get $to) (i32.mul (local.get $width) (i32.const 4))))
    (block $done
      (loop $row
        (br_if $done (i32.eqz (local.get $height)))
        (local.set $filter (i32.load8_u (local.get $from)))
        (local.set $from (i32.add (local.get $from) (i32.const 1)))
        (local.set $todo (local.get $width))
        (local.set $left (v128.const i32x4 0 0 0 0))
        (local.set $corner (v128.const i32x4 0 0 0 0))
        ;; Without a look to the left, four at a time.
        (if (i32.eqz (i32.and (local.get $filter) (i32.const 0xfd)))
          (then
            (block $few
              (loop $four
                (br_if $few (i32.lt_u (local.get $todo) (i32.const 4)))
                (local.set $guess (v128.const i32x4 0 0 0 0))
                (if (local.get $filter) (then (local.set $guess (v128.load align=4 (local.get $above)))))
                (v128.store align=4
                  (local.get $to)
                  (i8x16.add (call $blueFirst (v128.load align=1 (local.get $from))) (local.get $guess)))
                (local.set $from (i32.add (local.get $from) (i32.const 16)))
                (local.set $to (i32.add (local.get $to) (i32.const 16)))
                (local.set $above (i32.add (local.get $above) (i32.const 16)))
                (local.set $todo (i32.sub (local.get $todo) (i32.const 4)))
                (br $four)))))
        (block $end
          (loop $one
            (br_if $end (i32.eqz (local.get $todo)))
            (local.set $up (v128.load32_zero (local.get $above)))
            (local.set $guess (v128.const i32x4 0 0 0 0))
            (if (i32.eq (local.get $filter) (i32.const 1)) (then (local.set $guess (local.get $left))))
            (if (i32.eq (local.get $filter) (i32.const 2)) (then (local.set $guess (local.get $up))))
            (if (i32.eq (local.get $filter) (i32.const 3))
              (then (local.set $guess (call $average (local.get $left) (local.get $up)))))
            (if (i32.eq (local.get $filter) (i32.const 4))
              (then
                (local.set $guess (call $nearest (local.get $left) (local.get $up) (local.get $corner)))))
            (local.set $left
              (i8x16.add
                (call $blueFirst (v128.load32_zero align=1 (local.get $from)))
                (local.get $guess)))
            (v128.store32_lane 0 (local.get $to) (local.get $left))
            (local.set $corner (local.get $up))
            (local.set $from (i32.add (local.get $from) (i32.const 4)))
            (local.set $to (i32.add (local.get $to) (i32.const 4)))
            (local.set $above (i32.add (local.get $above) (i32.const 4)))
            (local.set $todo (i32.sub (local.get $todo) (i32.const 1)))
            (br $one)))
        (local.set $height (i32.sub (local.get $height) (i32.const 1)))
        (br $row)))))
