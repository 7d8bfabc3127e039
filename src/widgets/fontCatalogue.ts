/*
 * Builds the font catalogue once, when the module loads, from a table of names, and answers
 * questions about font values found in settings. Each row yields a frozen entry with a current and
 * a legacy family, both also in the form that settings store. Two indexes are made from these
 * entries: one by lower-case name for the tolerant lookup, one of exact strings for the strict
 * check. Menus use the tolerant lookup to label a saved value that their own options lack. The
 * order of the constants matters, since table, entries and indexes each read the one before.
 */
import { fieldsOf, textOf } from '../lib/read.ts';

/**
 * One font under two names. The current and the legacy name belong to the same entry, so whoever
 * looks up an old setting gets the current family and label with it.
 */
export interface FontCatalogEntry {
  /**
   * 'QVL ' and the table's name without Vietnamese marks, such as 'QVL Net Muc Bay'. It carries no
   * quotes and no fallback; value has both.
   */
  readonly family: string;
  /**
   * Text for people, with the marks kept: '[Viết tay] QVL Nét Mực Bay · Meow Script'. The part
   * after ' · ' is the face, and the tests split the label there, so neither a name nor a face may
   * contain that separator.
   */
  readonly label: string;
  /** The name under which earlier settings stored the same font. */
  readonly legacyFamily: string;
  /** The family as settings store it. */
  readonly value: string;
  /**
   * The legacy family in the same stored form, for example 'SVN Aaron Script',sans-serif with the
   * single quotes included. isSupported accepts it just like value, so old settings need no
   * conversion to be recognised.
   */
  readonly legacyValue: string;
}

/**
 * Limits the second column of the table, so that a misspelt category fails the type check. At run
 * time the category lives on only inside the label, in square brackets; entries have no field for
 * it.
 */
type FontCategory =
  | 'Viết tay'
  | 'Hiện đại'
  | 'Cổ điển'
  | 'Bảng điểm'
  | 'Gaming'
  | 'Trang trí'
  | 'Hoạt hình'
  | 'Sang trọng'
  | 'Bụi bặm'
  | 'Thư pháp';

/** [name, category, the face that draws it, legacy name], by legacy name. */
const FONTS: readonly (readonly [string, FontCategory, string, string])[] = [
  ['Nét Mực Bay', 'Viết tay', 'Meow Script', 'Aaron Script'],
  ['Tạp Chí', 'Sang trọng', 'Yeseva One', 'Abril Fatface'],
  ['Chuẩn Nét', 'Hiện đại', 'Be Vietnam Pro', 'Adam Gorry'],
  ['Thân Cao', 'Bảng điểm', 'Saira Condensed', 'Agency FB'],
  ['Bảng Điểm Đậm', 'Bảng điểm', 'Saira Condensed Bold', 'Agency FB bold'],
  ['Siêu Tốc Đậm', 'Gaming', 'Exo 2 Bold', 'Aguda Black'],
  ['Chiến Cơ Bán Đậm', 'Gaming', 'Exo 2 SemiBold', 'Aguda Bold'],
  ['Tia Chớp Nhẹ', 'Gaming', 'Exo 2 Light', 'Aguda Light'],
  ['Không Gian', 'Gaming', 'Exo 2', 'Aguda Regular'],
  ['Hình Học', 'Hiện đại', 'Questrial', 'Alek Bold'],
  ['Viền Nổi', 'Trang trí', 'Bungee Outline', 'Alek Ornaments'],
  ['Bút Lông Mềm', 'Viết tay', 'Comforter Brush', 'Alek Regular'],
  ['Chân Phương Đậm', 'Cổ điển', 'Aleo Bold', 'Aleo Bold'],
  ['Sách Cổ Đậm Nghiêng', 'Cổ điển', 'Aleo Bold Italic', 'Aleo Bold Italic'],
  ['Điển Tích Nghiêng', 'Cổ điển', 'Aleo Italic', 'Aleo Italic'],
  ['Hàn Lâm Nhẹ', 'Cổ điển', 'Aleo Light', 'Aleo Light'],
  ['Báo Chí Nhẹ Nghiêng', 'Cổ điển', 'Aleo Light Italic', 'Aleo Light Italic'],
  ['Văn Chương', 'Cổ điển', 'Aleo', 'Aleo Regular'],
  ['Lưu Bút', 'Viết tay', 'Bad Script', 'Amethyst'],
  ['Khắc Bóng', 'Trang trí', 'Bungee Shade', 'Amethyst Dingbats'],
  ['Tình Thơ', 'Viết tay', 'Allura', 'Amethyst TrueType'],
  ['Tối Giản', 'Hiện đại', 'Manrope', 'Amperzand'],
  ['Dải Lụa', 'Viết tay', 'Italianno', 'Anastasia'],
  ['Mực Tím', 'Viết tay', 'Style Script', 'Androgyne'],
  ['Cánh Thư', 'Viết tay', 'Arizonia', 'Angely'],
  ['Họa Tiết', 'Trang trí', 'Tourney', 'Angely Extras'],
  ['Lễ Hội Nghiêng', 'Trang trí', 'Tourney Italic', 'Angely Summer'],
  ['Đếm Ngược', 'Bảng điểm', 'Oswald', 'Apple'],
  ['Tiêu Đề Dọc', 'Bảng điểm', 'League Gothic', 'Appleberry'],
  ['Thời Trang', 'Sang trọng', 'Prata', 'Aptima'],
  ['Quý Phái Đậm', 'Sang trọng', 'Cormorant Garamond Bold', 'Aptima bold'],
  ['Hoàng Gia Đậm Nghiêng', 'Sang trọng', 'Playfair Display Bold Italic', 'Aptima bold italic'],
  ['Ngọc Bích Nghiêng', 'Sang trọng', 'Cormorant Garamond Italic', 'Aptima italic'],
  ['Áp Phích', 'Bụi bặm', 'Bevan', 'Archaic 1897'],
  ['Sắc Sảo', 'Hiện đại', 'Work Sans', 'Arial 2'],
  ['Thanh Thoát Đậm', 'Hiện đại', 'Work Sans Bold', 'Arial 2 bold'],
  ['Tinh Gọn Đậm Nghiêng', 'Hiện đại', 'Work Sans Bold Italic', 'Arial 2 bold italic'],
  ['Hiện Đại Nghiêng', 'Hiện đại', 'Work Sans Italic', 'Arial 2 italic'],
  ['Sáng Rõ', 'Hiện đại', 'Public Sans', 'Arial 3'],
  ['Đô Thị Đậm', 'Hiện đại', 'Public Sans Bold', 'Arial 3 bold'],
  ['Trực Quan Đậm Nghiêng', 'Hiện đại', 'Public Sans Bold Italic', 'Arial 3 bold italic'],
  ['Cân Đối Nghiêng', 'Hiện đại', 'Public Sans Italic', 'Arial 3 itlaic'],
  ['Mượt Mà Đậm', 'Hiện đại', 'Roboto Bold', 'Arial Bold'],
  ['Chuyên Nghiệp Đậm Nghiêng', 'Hiện đại', 'Roboto Bold Italic', 'Arial Bold Italic'],
  ['Năng Động Nghiêng', 'Hiện đại', 'Roboto Italic', 'Arial Italic'],
  ['Phong Cách', 'Hiện đại', 'Roboto', 'Arial Regular'],
  ['Kim Cương Vừa', 'Sang trọng', 'Cormorant Infant Medium', 'Athena'],
  ['Cơ Khí', 'Gaming', 'Black Ops One', 'Avengeance'],
  ['Chuẩn Màn Hình', 'Hiện đại', 'Montserrat', 'Avo'],
  ['Sạch Gọn Đậm', 'Hiện đại', 'Montserrat Bold', 'Avo bold'],
  ['Nhịp Điệu Đậm Nghiêng', 'Hiện đại', 'Montserrat Bold Italic', 'Avo bold italic'],
  ['Kỹ Thuật Số Nghiêng', 'Hiện đại', 'Montserrat Italic', 'Avo italic'],
  ['Mạnh Mẽ Nhẹ', 'Hiện đại', 'Lexend Light', 'Ballarea Typeface'],
  ['Cột Cao', 'Bảng điểm', 'Fjalla One', 'Banana Chip Muffins'],
  ['Kẹo Bông', 'Hoạt hình', 'Baloo 2', 'Bariol'],
  ['Bánh Quy Nghiêng', 'Hoạt hình', 'Grandstander Italic', 'Bariol Italic'],
  ['Đấu Trường', 'Gaming', 'Tektur', 'Batman Forever Alternate'],
  ['Mập Tròn', 'Hoạt hình', 'Cherry Bomb One', 'Bear'],
  ['Gió Xuân', 'Viết tay', 'Ephesis', 'Bellico'],
  ['Nét Ngọc', 'Viết tay', 'Pinyon Script', 'Bellwethers'],
  ['Mây Bay', 'Viết tay', 'WindSong', 'Beloved'],
  ['Quẻ Lành', 'Thư pháp', 'Merienda', 'Berkshire Swash'],
  ['Lãng Mạn', 'Viết tay', 'Great Vibes', 'Bira'],
  ['Bụi Bặm', 'Bụi bặm', 'Protest Revolution', 'Birth Of A Hero'],
  ['Khúc Nhạc', 'Viết tay', 'Corinthia', 'Bistro Script'],
  ['Bứt Phá', 'Gaming', 'Goldman', 'Blade runner'],
  ['Chữ Ký', 'Viết tay', 'Ms Madi', 'Blenda Script'],
  ['Chuẩn Nét 2', 'Hiện đại', 'Plus Jakarta Sans', 'Block'],
  ['Sương Mai', 'Viết tay', 'Birthstone', 'Blog Script'],
  ['Sân Khấu', 'Bảng điểm', 'Anton', 'Blue'],
  ['Chuẩn Mực', 'Cổ điển', 'Lora', 'Book Antiqua'],
  ['Trang Trọng Đậm', 'Cổ điển', 'Lora Bold', 'Book Antiqua bold'],
  ['Sử Biên Đậm Nghiêng', 'Cổ điển', 'Lora Bold Italic', 'Book Antiqua bold italic'],
  ['Thư Viện Nghiêng', 'Cổ điển', 'Lora Italic', 'Book Antiqua italic'],
  ['Nắng Chiều', 'Viết tay', 'Patrick Hand', 'Braley Hand'],
  ['Bút Mây', 'Viết tay', 'Kolker Brush', 'Bruselo Script'],
  ['Pháo Hoa', 'Trang trí', 'Kablammo', 'Bruselo Script Ornaments'],
  ['Ánh Vàng', 'Sang trọng', 'Viaoda Libre', 'Bulgary'],
  ['Hoa Đào', 'Viết tay', 'Petemoss', 'Cafe Lounge 19'],
  ['Nhật Ký', 'Viết tay', 'Mynerve', 'Caprica Script'],
  ['Mềm Uyển', 'Viết tay', 'MonteCarlo', 'Carington'],
  ['Thanh Tao', 'Viết tay', 'Imperial Script', 'Cattleya Script'],
  ['Ánh Trăng', 'Viết tay', 'Moon Dance', 'Channel'],
  ['Thuở Nhỏ', 'Viết tay', 'Fuzzy Bubbles', 'Cherryla'],
  ['Dịu Dàng', 'Viết tay', 'Gwendolyn', 'Ciao Bella'],
  ['Sân Khấu Đèn Nhẹ', 'Trang trí', 'Tourney Light', 'Ciao Bella Flowers'],
  ['Đổ Bóng Siêu Nhẹ', 'Trang trí', 'Tourney ExtraLight', 'Ciao Bella Laurels'],
  ['Điểm Nhấn Vừa', 'Trang trí', 'Tourney Medium', 'Ciao Bella Leaves'],
  ['Kim Tuyến Mảnh', 'Trang trí', 'Tourney Thin', 'Ciao Bella Stems'],
  ['Đáng Yêu', 'Hoạt hình', 'Itim', 'Cinnamoncake'],
  ['Phố Hoa', 'Viết tay', 'Fleur De Leah', 'Clementine'],
  ['Lá Thư', 'Viết tay', 'Send Flowers', 'Coco FY'],
  ['Kem Dâu', 'Hoạt hình', 'Mali', 'Comic Sans MS'],
  ['Hương Trà', 'Viết tay', 'Cherish', 'Cookie'],
  ['Bong Bóng', 'Hoạt hình', 'Coiny', 'Cookies'],
  ['Khung Dọc', 'Bảng điểm', 'Big Shoulders', 'Corki Regular'],
  ['Tối Ưu Hẹp Nhẹ', 'Bảng điểm', 'Big Shoulders Light', 'Corki Rounded'],
  ['Thể Thao Siêu Nhẹ', 'Bảng điểm', 'Big Shoulders ExtraLight', 'Corki Tuscan'],
  ['Tốc Độ Cao Vừa', 'Bảng điểm', 'Big Shoulders Medium', 'Corki Tuscan Rounded'],
  ['Bản Tình Ca', 'Viết tay', 'Dancing Script', 'Dancing script'],
  ['Sóng Nhẹ', 'Viết tay', 'Waterfall', 'Darleston'],
  ['Đài Phát Nhẹ', 'Bảng điểm', 'Oswald Light', 'Desire'],
  ['Giọt Sương', 'Viết tay', 'Splash', 'Dessert Menu Script'],
  ['Hoài Cổ', 'Bụi bặm', 'Fruktur', 'DK Clochard'],
  ['Mây Trắng', 'Hoạt hình', 'Quicksand', 'Dumpling'],
  ['Hình Học 2 Nhẹ', 'Hiện đại', 'Prompt Light', 'Effra'],
  ['Tối Giản 2 Nghiêng', 'Hiện đại', 'Prompt Italic', 'Effra Italic'],
  ['Thanh Lịch Siêu Nhẹ', 'Sang trọng', 'Josefin Sans ExtraLight', 'Elle NovaC Extra Light'],
  ['Tin Nóng', 'Bảng điểm', 'Francois One', 'Endless Sorrow'],
  ['Ánh Đèn Bán Đậm', 'Trang trí', 'Tourney SemiBold', 'Endless Sorrow Catchword'],
  ['Thân Cao 2', 'Bảng điểm', 'Saira Extra Condensed', 'Every Movie Every Night'],
  ['Rực Rỡ', 'Trang trí', 'Bungee Inline', 'FFF Tusj'],
  ['Ngân Nga', 'Viết tay', 'Inspiration', 'Fiolex Girls'],
  ['Mộng Mơ', 'Viết tay', 'Twinkle Star', 'Flamingo Script'],
  ['Khắc Gỗ', 'Bụi bặm', 'Grenze Gotisch', 'Franko'],
  ['Kiêu Sa Rất Đậm Nghiêng', 'Sang trọng', 'Playfair Display ExtraBold Italic', 'Genica Pro'],
  ['Cổ Kính Đậm', 'Cổ điển', 'Gelasio Bold', 'Georgia Bold'],
  ['Trầm Mặc Đậm Nghiêng', 'Cổ điển', 'Gelasio Bold Italic', 'Georgia Bold Italic'],
  ['Chính Luận Nghiêng', 'Cổ điển', 'Gelasio Italic', 'Georgia Italic'],
  ['Minh Triết', 'Cổ điển', 'Gelasio', 'Georgia Regular'],
  ['Năng Lượng Vừa', 'Gaming', 'Tektur Medium', 'Gidry'],
  ['Bảng Điểm 2', 'Bảng điểm', 'Barlow Condensed', 'Good Dog'],
  ['Gấu Nhỏ', 'Hoạt hình', 'Varela Round', 'Grocery Rounded'],
  ['Chiều Thu', 'Viết tay', 'Oooh Baby', 'Haptic Script'],
  ['Sắc Sảo 2 Đậm', 'Hiện đại', 'Raleway Bold', 'Harabaras'],
  ['Nét Cọ Mảnh', 'Viết tay', 'Amatic SC', 'Helga'],
  ['Thanh Thoát 2', 'Hiện đại', 'Inter', 'Helves'],
  ['Tinh Gọn 2 Đậm', 'Hiện đại', 'Inter Bold', 'Helves bold'],
  ['Hiện Đại 2 Đậm Nghiêng', 'Hiện đại', 'Inter Bold Italic', 'Helves bold italic'],
  ['Sáng Rõ 2 Nghiêng', 'Hiện đại', 'Inter Italic', 'Helves italic'],
  ['Hành Tinh', 'Gaming', 'Chakra Petch', 'Hemi Head'],
  ['Đô Thị 2 Đậm', 'Hiện đại', 'Space Grotesk Bold', 'Hole Hearted'],
  ['Thư Tay Đậm', 'Viết tay', 'Charm Bold', 'Hollie Script Pro'],
  ['Sữa Tươi', 'Hoạt hình', 'Comfortaa', 'Hollycakes'],
  ['Vũ Trụ', 'Gaming', 'Jura', 'Internation'],
  ['Trực Quan 2', 'Hiện đại', 'Mulish', 'KG Ten Thousand Reasons'],
  ['Thép Lạnh', 'Gaming', 'Play', 'Kimberley'],
  ['Chân Phương 2 Đậm', 'Cổ điển', 'Libertinus Serif Bold', 'Linux Libertine bold'],
  [
    'Sách Cổ 2 Đậm Nghiêng',
    'Cổ điển',
    'Libertinus Serif Bold Italic',
    'Linux Libertine bold italic',
  ],
  ['Điển Tích 2 Nghiêng', 'Cổ điển', 'Libertinus Serif Italic', 'Linux Libertine Italic'],
  ['Hàn Lâm 2', 'Cổ điển', 'Libertinus Serif', 'Linux Libertine regular'],
  ['Đường Phố', 'Bụi bặm', 'Lobster', 'Lobster'],
  ['Ánh Sao', 'Viết tay', 'Love Light', 'Manus'],
  ['Hoa Cúc', 'Viết tay', 'Grechen Fuemen', 'Maphylla'],
  ['Mùa Yêu', 'Viết tay', 'Lovers Quarrel', 'Marpesia Pro'],
  ['Đài Các Vừa', 'Sang trọng', 'Ysabeau Medium', 'Marujo'],
  ['Tinh Hoa Vừa', 'Sang trọng', 'Playfair Display Medium', 'Marujo Fino'],
  ['Biểu Tượng Đậm', 'Trang trí', 'Tourney Bold', 'Marujo Pictures'],
  ['Thượng Lưu', 'Sang trọng', 'Playfair Display', 'Miller Banner'],
  ['Pha Lê Nghiêng', 'Sang trọng', 'Playfair Display Italic', 'Miller Banner Italic'],
  ['Giai Điệu', 'Viết tay', 'Sassy Frass', 'Monday'],
  ['Viền Nổi 2 Nghiêng', 'Trang trí', 'Alumni Sans Inline One Italic', 'Monday Ornaments'],
  ['Nét Duyên Bán Đậm Nghiêng', 'Viết tay', 'Mali SemiBold Italic', 'Motion Picture'],
  ['Tơ Vương', 'Viết tay', 'Passions Conflict', 'Mutlu'],
  ['Xung Kích', 'Gaming', 'Unbounded', 'Neogrey'],
  ['Đếm Ngược 2', 'Bảng điểm', 'Roboto Condensed', 'Neusa'],
  ['Tiêu Đề Dọc 2 Đậm', 'Bảng điểm', 'Roboto Condensed Bold', 'Neusa Bold'],
  ['Cân Đối 2', 'Hiện đại', 'Nunito Sans', 'Newton'],
  ['Mượt Mà 2 Bán Đậm', 'Hiện đại', 'Montserrat SemiBold', 'Nexa Bold'],
  ['Chuyên Nghiệp 2 Nhẹ', 'Hiện đại', 'Montserrat Light', 'Nexa Light'],
  ['Bảng Hiệu', 'Bụi bặm', 'Road Rage', 'Nexa Rush Handmade Extended'],
  ['Dấu Mộc Đậm', 'Bụi bặm', 'Rowdies Bold', 'Nexa Rush Sans Black'],
  ['Nét Mực Bay 2', 'Viết tay', 'Whisper', 'Nexa Rush Script'],
  ['Sơn Xịt', 'Bụi bặm', 'Sedgwick Ave Display', 'Nexa Rush Slab Black Shadow'],
  ['Khắc Bóng 2', 'Trang trí', 'Tilt Prism', 'Nexa Rust Extras Free'],
  ['Bút Lông Mềm 2', 'Viết tay', 'Square Peg', 'Nickainley Script'],
  ['Quang Phổ', 'Gaming', 'Tilt Neon', 'Nickel'],
  ['Lưu Bút 2', 'Viết tay', 'My Soul', 'Novelia'],
  ['Tình Thơ 2 Bán Đậm', 'Viết tay', 'Quicksand SemiBold', 'Olivier'],
  ['Nhung Đỏ', 'Sang trọng', 'Bona Nova', 'Paris Pro'],
  ['Cột Cao 2', 'Bảng điểm', 'Alumni Sans', 'Passion'],
  ['Mật Ong', 'Hoạt hình', 'Pangolin', 'Pokys'],
  ['Họa Tiết 2 Rất Đậm', 'Trang trí', 'Tourney ExtraBold', 'Posterizer KG Inline'],
  ['Bạch Kim Đậm', 'Sang trọng', 'Cormorant SC Bold', 'Prima'],
  ['Sân Khấu 2', 'Bảng điểm', 'Anton SC', 'Pyes Pa Headline'],
  ['Thư Pháp Nhẹ', 'Thư pháp', 'Merienda Light', 'Ready'],
  ['Kẹo Dẻo', 'Hoạt hình', 'Gluten', 'Redressed'],
  ['Tương Lai', 'Gaming', 'Genos', 'Reliant'],
  ['Dải Lụa 2 Bán Đậm', 'Viết tay', 'Dancing Script SemiBold', 'Revolution'],
  ['Rock Đêm', 'Bụi bặm', 'Alfa Slab One', 'Rex'],
  ['Khung Dọc 2 Vừa', 'Bảng điểm', 'Barlow Condensed Medium', 'RidemyBike Pro Bold'],
  ['Lễ Hội 2 Siêu Đậm', 'Trang trí', 'Tourney Black', 'RidemyBike Pro Dingbat'],
  ['Tối Ưu Hẹp 2', 'Bảng điểm', 'Fira Sans Extra Condensed', 'RidemyBike Pro Regular'],
  ['Thể Thao 2', 'Bảng điểm', 'Yanone Kaffeesatz', 'Riesling'],
  ['Mực Tím 2', 'Viết tay', 'Praise', 'Ringdena'],
  ['Cổ Điển Đậm', 'Bụi bặm', 'Unica One', 'Rocker'],
  ['Cánh Thư 2', 'Viết tay', 'Qwigley', 'Rosalinda'],
  ['Năng Động 2 Vừa', 'Hiện đại', 'Kanit Medium', 'Russell'],
  ['Mạch Điện', 'Gaming', 'Handjet', 'SAF'],
  ['Phá Cách', 'Bụi bặm', 'Barriecito', 'Sarifa'],
  ['Bánh Ngọt', 'Hoạt hình', 'Shantell Sans', 'Segoe Print'],
  ['Gió Xuân 2', 'Viết tay', 'Festive', 'Segoe Script'],
  ['Phong Cách 2', 'Hiện đại', 'Open Sans', 'Segoe UI'],
  ['Chuẩn Màn Hình 2 Đậm', 'Hiện đại', 'Open Sans Bold', 'Segoe UI Bold'],
  ['Sạch Gọn 2 Đậm Nghiêng', 'Hiện đại', 'Open Sans Bold Italic', 'Segoe UI Bold Italic'],
  ['Tốc Độ Cao 2', 'Bảng điểm', 'Encode Sans Condensed', 'Segoe UI Condensed'],
  ['Đài Phát 2 Đậm', 'Bảng điểm', 'Encode Sans Condensed Bold', 'Segoe UI Condensed bold'],
  ['Nhịp Điệu 2 Nghiêng', 'Hiện đại', 'Open Sans Italic', 'Segoe UI Italic'],
  ['Kỹ Thuật Số 2 Nhẹ', 'Hiện đại', 'Open Sans Light', 'Segoe UI Light'],
  ['Mạnh Mẽ 2 Nhẹ Nghiêng', 'Hiện đại', 'Open Sans Light Italic', 'Segoe UI Light Italic'],
  ['Chuẩn Nét 3 Vừa', 'Hiện đại', 'Inter Medium', 'Servetica Medium'],
  ['Hình Học 3 Siêu Nhẹ', 'Hiện đại', 'Inter ExtraLight', 'Servetica Thin'],
  ['Tối Giản 3 Nhẹ', 'Hiện đại', 'Inter Light', 'Sevillana'],
  ['Nét Ngọc 2', 'Viết tay', 'Luxurious Script', 'Shintia Script'],
  ['Tin Nóng 2', 'Bảng điểm', 'Archivo Narrow', 'Sliced'],
  ['Trà Sữa', 'Hoạt hình', 'Potta One', 'Snail'],
  ['Mây Bay 2', 'Viết tay', 'Island Moments', 'Snell Roundhand Script'],
  ['Lãng Mạn 2', 'Viết tay', 'Lavishly Yours', 'Snell Roundhand Script Bold'],
  ['Báo Chí 2', 'Cổ điển', 'Noticia Text', 'Sofia'],
  ['Phi Thuyền', 'Gaming', 'Saira', 'Square'],
  ['Khúc Nhạc 2', 'Viết tay', 'Ballet', 'Standly'],
  ['Chữ Ký 2', 'Viết tay', 'Ruthie', 'Steady'],
  ['Sương Mai 2', 'Viết tay', 'Babylonica', 'Stella'],
  ['Thân Cao 3', 'Bảng điểm', 'Asap Condensed', 'Strangelove'],
  ['Nắng Sớm', 'Hoạt hình', 'Grandstander', 'Student'],
  ['Tinh Nghịch', 'Hoạt hình', 'Sigmar', 'Sunday'],
  ['Bản In Xưa', 'Bụi bặm', 'Calistoga', 'SVN-A Love Of Thunder'],
  ['Nắng Chiều 2', 'Viết tay', 'Caramel', 'Swashington'],
  ['Bút Mây 2', 'Viết tay', 'Hurricane', 'Taiga'],
  ['Hoa Đào 2', 'Viết tay', 'Puppies Play', 'Tamarindo'],
  ['Nhật Ký 2', 'Viết tay', 'Playpen Sans', 'The Carpenter Bold'],
  ['Pháo Hoa 2 Bán Đậm Nghiêng', 'Trang trí', 'Tourney SemiBold Italic', 'The Carpenter Ornaments'],
  ['Sân Khấu Đèn 2 Nhẹ Nghiêng', 'Trang trí', 'Tourney Light Italic', 'The Carpenter Patterns'],
  [
    'Đổ Bóng 2 Siêu Nhẹ Nghiêng',
    'Trang trí',
    'Tourney ExtraLight Italic',
    'The Carpenter Pictograms',
  ],
  ['Mềm Uyển 2', 'Viết tay', 'Bonheur Royale', 'The Carpenter Regular'],
  ['Thiên Hà Siêu Đậm Nghiêng', 'Gaming', 'Exo 2 Black Italic', 'The Voice Heavy Italic'],
  ['Lực Đẩy Nhẹ', 'Gaming', 'Chakra Petch Light', 'The Voice Light'],
  ['Tia Laser Vừa', 'Gaming', 'Chakra Petch Medium', 'The Voice Regular'],
  ['Văn Chương 2', 'Cổ điển', 'Tinos', 'Times New Roman'],
  ['Chuẩn Mực 2', 'Cổ điển', 'Noto Serif', 'Times New Roman 2'],
  ['Trang Trọng 2 Đậm', 'Cổ điển', 'Noto Serif Bold', 'Times New Roman 2 bold'],
  ['Sử Biên 2 Đậm Nghiêng', 'Cổ điển', 'Noto Serif Bold Italic', 'Times New Roman 2 bold italic'],
  ['Thư Viện 2 Nghiêng', 'Cổ điển', 'Noto Serif Italic', 'Times New Roman 2 italic'],
  ['Cổ Kính 2 Đậm', 'Cổ điển', 'Tinos Bold', 'Times New Roman Bold'],
  ['Trầm Mặc 2 Đậm Nghiêng', 'Cổ điển', 'Tinos Bold Italic', 'Times New Roman Bold Italic'],
  ['Chính Luận 2 Nghiêng', 'Cổ điển', 'Tinos Italic', 'Times New Roman Italic'],
  ['Siêu Việt Đậm', 'Gaming', 'Saira Bold', 'Titillium bold'],
  ['Đột Kích Nhẹ', 'Gaming', 'Saira Light', 'Titillium light'],
  ['Giáp Sắt Vừa', 'Gaming', 'Saira Medium', 'Titillium medium'],
  ['Siêu Tốc 2 Bán Đậm', 'Gaming', 'Chakra Petch SemiBold', 'Transformer'],
  ['Thanh Tao 2', 'Viết tay', 'Carattere', 'Unthrift'],
  ['Ánh Trăng 2', 'Viết tay', 'Allison', 'Valentina'],
  ['Thuở Nhỏ 2', 'Viết tay', 'Borel', 'Vanessas Valentine'],
  ['Dịu Dàng 2', 'Viết tay', 'Beau Rivage', 'Vanilla Daisy Pro'],
  ['Phố Hoa 2', 'Viết tay', 'Estonia', 'Velvetberries'],
  ['Lá Thư 2', 'Viết tay', 'Grey Qo', 'Very Berry'],
  ['Vương Giả', 'Sang trọng', 'Noto Serif Display', 'Wallington'],
  ['Hương Trà 2', 'Viết tay', 'Shalimar', 'Wallows'],
  ['Điểm Nhấn 2 Vừa Nghiêng', 'Trang trí', 'Tourney Medium Italic', 'Wallows Ornaments'],
  ['Mềm Mại', 'Hoạt hình', 'M PLUS Rounded 1c', 'Wednesday'],
  ['Vui Nhộn', 'Hoạt hình', 'Bahianita', 'Whimsy'],
  ['Bản Tình Ca 2', 'Viết tay', 'The Nautigal', 'Zebra'],
  ['Chiến Cơ 2', 'Gaming', 'Trispace', 'Zero'],
  ['Hạt Đậu', 'Hoạt hình', 'Baloo Chettan 2', 'Ziclets'],
];

/** The families for the texts of widgets. The style sheets of the pages load them. */
const fonts: readonly FontCatalogEntry[] = Object.freeze(
  FONTS.map(([name, category, face, legacyName]) => {
    // Derived from the displayed name, so renaming a font in the table also changes its family and
    // its stored value. Settings saved under the previous name would then no longer be found,
    // because the legacy column covers just the one older name. The style sheets must declare the
    // family in this same spelling.
    const family = `QVL ${withoutMarks(name)}`;
    // The legacy column is a key to saved settings, not a display text. Keep its spelling as it
    // is, even where it looks odd: a corrected name would no longer match what was stored.
    const legacyFamily = `SVN ${legacyName}`;
    // Freezing the outer array does not reach the objects in it, so each entry is frozen by
    // itself. The entries hold nothing but strings, which makes them fully immutable, and the
    // lookup map can hand out the same objects that the list contains.
    return Object.freeze({
      family,
      label: `[${category}] QVL ${name} · ${face}`,
      legacyFamily,
      value: cssFamily(family),
      legacyValue: cssFamily(legacyFamily),
    });
  }),
);

/**
 * Two keys for each font, both pointing to the same entry: 'qvl net muc bay' and 'svn aaron
 * script' meet in one object. The keys are in lower case, so a lookup has to lower its name as
 * well. A Map keeps the last of two equal keys without complaint; the uniqueness test is what
 * catches two names that coincide once marks and case are gone.
 */
const byName = new Map(
  fonts.flatMap((font) => [
    [font.family.toLowerCase(), font],
    [font.legacyFamily.toLowerCase(), font],
  ]),
);
/**
 * Complete stored strings, quotes and fallback included, with no normalising. This is deliberately
 * narrower than byName: a spelling can name a known font there and still be absent here.
 */
const values = new Set(fonts.flatMap((font) => [font.value, font.legacyValue]));

/** The font that a CSS font list names first. */
function find(value: unknown): FontCatalogEntry | undefined {
  // A limit of 1 leaves one piece, and join turns it back into a string. From "'QVL Net Muc
  // Bay',sans-serif" this takes the quoted name and drops the fallback. Later families are
  // ignored, so a list that starts with Arial finds nothing even if a catalogue font follows. The
  // split pays no heed to quotes, which works because no family of the table contains a comma.
  const first = textOf(value).split(',', 1).join().trim();
  // The back-reference \1 removes quotes only as a matching pair, single or double. With an
  // opening quote alone the text stays as it is, the quote becomes part of the name, and the
  // lookup fails. An unquoted name passes through unchanged.
  const name = first.replace(/^(['"])(.*)\1$/, '$2');
  // CSS compares family names without regard to case, and so does this. Every key starts with 'qvl
  // ' or 'svn ', so an empty name gives undefined, as does a font from outside the catalogue.
  return byName.get(name.toLowerCase());
}

/** Whether the value is one that the catalogue itself writes. */
function isSupported(value: string): boolean {
  // One space is enough to fail: 'SVN Aaron Script',sans-serif is in the set, while the same list
  // with a space after the comma is not. Use find to learn which font a loosely written value
  // means.
  return values.has(value);
}

/** The options with the saved value among them: first, and marked as saved, when they lack it. */
function withCurrent<Option>(
  options: readonly Option[],
  current: unknown,
): readonly (Option | readonly [string, string])[] {
  // The saved text is used exactly as it stands, for the comparison and as the value of the added
  // option. A menu can thus show an old setting as selected without rewriting it.
  const saved = textOf(current);
  // With nothing saved, or with the value already on offer, the caller gets back the same array,
  // not a copy. The comparison is of exact strings: the legacy and the current value of one font
  // count as different, so a legacy value gets an entry of its own beside the current one.
  if (!saved || options.some((option) => optionValue(option) === saved)) return options;
  // The added entry is a pair of value and label whatever form the other options have, so code
  // that draws the menu must cope with a mixture. For example, ['a'] with 'Comic Neue' saved
  // becomes [['Comic Neue', 'Comic Neue (đã lưu)'], 'a']. A font of the catalogue shows its full
  // label instead of the raw CSS text. The given options are not modified.
  return [[saved, `${find(saved)?.label ?? saved} (đã lưu)`], ...options];
}

/** Pages write an option as a pair, as a record or as its bare value. */
function optionValue(option: unknown): string {
  // Arrays go first because a pair has its value at index 0 and no value key for the next line to
  // read.
  if (Array.isArray(option)) return textOf(option[0]);
  // A record such as { value: 'monospace' } gives its value field. The bare string 'monospace' has
  // no such field, so ?? falls back to the option itself, and both forms come out as the same
  // text.
  return textOf(fieldsOf(option).value ?? option);
}

/**
 * Has to stay a function declaration, as does withoutMarks: both are called while fonts is being
 * built further up, and only hoisting makes them available by then. As a const down here, either
 * would throw when the module loads.
 */
function cssFamily(family: string): string {
  // The quotes are needed for names like 'QVL Than Cao 2', since an unquoted CSS name cannot have
  // a word that starts with a digit. Nothing is escaped, so a name in the table must not contain a
  // single quote. The exact format, without a space after the comma, is what settings hold;
  // another format would make isSupported reject the values already saved.
  return `'${family}',sans-serif`;
}

/**
 * Reduces Vietnamese text to its base letters, keeping case, digits and spaces: 'Nét Mực Bay'
 * becomes 'Net Muc Bay'. Different names can collapse into one this way, so names in the table
 * must differ by more than their marks.
 */
function withoutMarks(text: string): string {
  // NFD splits a letter from its marks, and the pattern then deletes the marks: 'ự' falls apart
  // into u, a horn and a dot below, and leaves 'u'. The u flag is required for \p{M} to mean a
  // class of characters. The letters đ and Đ have no decomposition in Unicode, so they need
  // replacements of their own; with them 'Đếm Ngược' becomes 'Dem Nguoc'.
  return text.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/g, 'd').replace(/Đ/g, 'D');
}

/** What screens and pages ask of the catalogue. */
export const fontCatalogue = Object.freeze({ fonts, find, withCurrent, isSupported });
