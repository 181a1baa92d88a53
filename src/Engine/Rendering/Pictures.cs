using Engine.Content;
using SkiaSharp;

namespace Engine.Rendering;

/// <summary>Textures from and to image files.</summary>
public static class Pictures
{
    /// <summary>In pixels.</summary>
    const long LargestDecoded = 1 << 26;

    public static Texture Load(string path)
    {
        using var read = SKBitmap.Decode(path) ?? throw new ContentException($"{path} is missing or no picture.");
        using var bitmap = read.Copy(SKColorType.Rgba8888);
        return new Texture(Path.GetFileNameWithoutExtension(path), bitmap.Width, bitmap.Height, bitmap.Bytes);
    }

    /// <summary>From a file in memory, stretched to a size. None for what is no picture, or one so large that it can only do harm.</summary>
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
