using Engine.Content;
using SkiaSharp;

namespace Engine.Rendering;

/// <summary>Textures from and to image files.</summary>
public static class Pictures
{
    public static Texture Load(string path)
    {
        using var read = SKBitmap.Decode(path) ?? throw new ContentException($"{path} is missing or no picture.");
        using var bitmap = read.Copy(SKColorType.Rgba8888);
        return new Texture(Path.GetFileNameWithoutExtension(path), bitmap.Width, bitmap.Height, bitmap.Bytes);
    }

    /// <summary>Writes a PNG; the folder is made when missing.</summary>
    public static void Save(string path, int width, int height, byte[] pixels)
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var image = SKImage.FromPixelCopy(info, pixels);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var file = File.Create(path);
        data.SaveTo(file);
    }
}
