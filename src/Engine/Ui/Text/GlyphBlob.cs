using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>
/// Skia's text blob as a bare handle. <see cref="SKTextBlob"/> is an object with a finalizer, which every changed text would allocate.
/// </summary>
internal readonly partial struct GlyphBlob(nint handle) : IDisposable
{
    private const string Library = "libSkiaSharp";

    /// <summary>Takes what the builder has gathered; null when that is nothing.</summary>
    public static GlyphBlob? Take(SKTextBlobBuilder builder) => Make(builder.Handle) is not 0 and var made ? new(made) : null;

    public void Draw(SKCanvas canvas, float x, float y, SKPaint paint) => Draw(canvas.Handle, handle, x, y, paint.Handle);

    public void Dispose() => Release(handle);

    [LibraryImport(Library, EntryPoint = "sk_textblob_builder_make")]
    private static partial nint Make(nint builder);

    [LibraryImport(Library, EntryPoint = "sk_canvas_draw_text_blob")]
    private static partial void Draw(nint canvas, nint blob, float x, float y, nint paint);

    [LibraryImport(Library, EntryPoint = "sk_textblob_unref")]
    private static partial void Release(nint blob);
}
