/** Where the service's framed pages go when they think that their session has ended. */
export const SIGNED_OUT_PAGE = `<!doctype html>
<html lang="vi">
  <head>
    <meta charset="utf-8">
    <title>Quorvela — Bàn Điều Khiển</title>
    <style>
      body {
        display: grid;
        place-content: center;
        min-height: 100vh;
        margin: 0;
        padding: 24px;
        box-sizing: border-box;
        background: #0b0e1d;
        color: #a9b1cf;
        font: 14px/1.6 "Be Vietnam Pro", system-ui, sans-serif;
        text-align: center;
      }
      span { font-size: 40px; }
      h1 { margin: 12px 0 4px; color: #eceffb; font-size: 20px; }
      p { margin: 0; }
    </style>
  </head>
  <body>
    <span aria-hidden="true">🔐</span>
    <h1>Phiên đăng nhập trong ứng dụng đã kết thúc</h1>
    <p>Hãy dùng nút Đăng xuất / Đăng nhập trên thanh trên cùng của ứng dụng Quorvela.</p>
  </body>
</html>
`;
