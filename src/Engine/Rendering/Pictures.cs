using Engine.Content;
using SkiaSharp;

namespace Engine.Rendering;

/// <summary>Reads and writes textures as image files.</summary>
public static class Pictures
{
    /// <summary>Pictures with more pixels than this are not decoded, since they could only do harm.</summary>
    const long LargestDecoded = 1 << 26;

    public static Texture Load(string path)
    {
        using var read = SKBitmap.Decode(path) ?? throw new ContentException($"{path} is missing or no picture.");
        using var bitmap = read.Copy(SKColorType.Rgba8888);
        return new Texture(Path.GetFileNameWithoutExtension(path), bitmap.Width, bitmap.Height, bitmap.Bytes);
    }

    /// <summary>Decodes an image file in memory, and stretches it to a size. Returns null if it is no image, or too
    /// large.</summary>
    public static Texture? Decode(string name, byte[] file, int width, int height)
    {
        using var codec = SKCodec.Create(new MemoryStream(file));
        if (codec == null || (long)codec.Info.Width * codec.Info.Height > LargestDecoded)
            return null;
        using var read = SKBitmap.Decode(
            codec,
            new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul)
        );
        using var sized = read?.Resize(
            new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul),
            new SKSamplingOptions(SKCubicResampler.Mitchell)
        );
        return sized == null ? null : new Texture(name, width, height, sized.Bytes);
    }

    /// <summary>Writes a PNG file. Creates the folder if it is missing.</summary>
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
