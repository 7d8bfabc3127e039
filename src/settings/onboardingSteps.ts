export interface OnboardingStep {
  readonly icon: string;
  readonly title: string;
  readonly desc: string;
}

/** The way from the first sign-in to the first gift on the screen. */
export const ONBOARDING_STEPS: readonly OnboardingStep[] = [
  {
    icon: '🔐',
    title: 'Bước 1/5: Đăng nhập bảo mật DPAPI Windows',
    desc: 'Tài khoản của bạn đã được xác thực và mã hóa an toàn bằng Windows DPAPI trên máy tính này.',
  },
  {
    icon: '📡',
    title: 'Bước 2/5: Kết nối kênh TikTok LIVE',
    desc: 'Nhập @username TikTok ở mục Phát LIVE để phần mềm tự động nhận quà tặng, bình luận, tim và người theo dõi mới.',
  },
  {
    icon: '🧩',
    title: 'Bước 3/5: Chọn tiện ích hiển thị trên màn hình',
    desc: 'Bật nhanh các tiện ích phổ biến nhất: Hũ quà (Gift Jar), Đếm giờ (Subathon), Thông báo Quà/Donate và Bảng Xếp Hạng.',
  },
  {
    icon: '🎬',
    title: 'Bước 4/5: Đưa vào TikTok LIVE Studio (1080×1920)',
    desc: 'Sao chép Đường dẫn Hiển thị Tổng thể và dán vào mục Nguồn trình duyệt (Browser Source) với kích thước chuẩn 1080 × 1920.',
  },
  {
    icon: '🎉',
    title: 'Bước 5/5: Bắn thử hiệu ứng trực tiếp',
    desc: 'Nhấn nút Bắn thử Quà hoặc Donate để kiểm tra âm thanh và vị trí hiển thị trước khi lên sóng!',
  },
];
