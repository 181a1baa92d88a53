/*
 * Holds OpenGL as a table of constants and raw function pointers, with a few helpers over them.
 * Load fills the pointers by reflection, using the field names as the names to look up. It must
 * run after a context has been made current and before anything else here is called, since the
 * pointers are null until then. The helpers work on the current context, and those that fill
 * buffers or set uniforms act on whatever is bound or in use.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop.Drawing;

/// <summary>The functions and constants of OpenGL 3.3 that the renderer uses. The functions are found when a window has
/// been opened.</summary>
#pragma warning disable CS0649 // Load fills these by name.
static unsafe class Gl
{
    public const uint Triangles = 4,
        UnsignedInt = 0x1405,
        Float = 0x1406,
        UnsignedByte = 0x1401;
    /// <summary>
    /// Switches for Enable and Disable. CullFace takes the name of an OpenGL function, which is
    /// therefore called CullSide below.
    /// </summary>
    public const uint DepthTest = 0x0B71,
        CullFace = 0x0B44,
        Blend = 0x0BE2,
        ScissorTest = 0x0C11,
        PolygonOffsetFill = 0x8037,
        DepthClamp = 0x864F;
    /// <summary>
    /// Front and Back are for CullSide, Clockwise is for FrontFace.
    /// </summary>
    public const uint Front = 0x0404,
        Back = 0x0405,
        Clockwise = 0x0900;
    public const uint LessOrEqual = 0x0203,
        Greater = 0x0204;
    public const uint Zero = 0,
        One = 1,
        SourceAlpha = 0x0302,
        OneMinusSourceAlpha = 0x0303;
    /// <summary>
    /// Bits for Clear, which can be joined with | to clear both at once.
    /// </summary>
    public const uint ColorBit = 0x4000,
        DepthBit = 0x0100;
    public const uint ArrayBuffer = 0x8892,
        ElementBuffer = 0x8893,
        TextureBuffer = 0x8C2A,
        StaticDraw = 0x88E4,
        StreamDraw = 0x88E0;
    public const uint Texture2D = 0x0DE1,
        Texture0 = 0x84C0,
        MinFilter = 0x2801,
        MagFilter = 0x2800,
        WrapS = 0x2802,
        WrapT = 0x2803;
    /// <summary>
    /// Signed, unlike most constants here, because TexParameteri takes its value as an int.
    /// </summary>
    public const int Nearest = 0x2600,
        Linear = 0x2601,
        LinearMipmapLinear = 0x2703,
        Repeat = 0x2901,
        ClampToEdge = 0x812F;
    /// <summary>
    /// With CompareMode set to CompareToTexture, a shadow sampler returns the result of a depth
    /// comparison instead of the stored depth.
    /// </summary>
    public const uint CompareMode = 0x884C,
        CompareFunction = 0x884D;
    public const int CompareToTexture = 0x884E;
    /// <summary>
    /// Mixes layouts of the data handed over (Rgba, Red, DepthComponent) with sized storage formats
    /// (Rgba8, R8 and so on). TexImage2D takes the storage format as an int, hence the casts at its
    /// callers.
    /// </summary>
    public const uint Rgba = 0x1908,
        Rgba8 = 0x8058,
        Red = 0x1903,
        R8 = 0x8229,
        Rgba32F = 0x8814,
        DepthComponent = 0x1902,
        Depth16 = 0x81A5,
        Depth24 = 0x81A6;
    /// <summary>
    /// Framebuffer binds for reading and drawing together; the next two bind one side, as a blit
    /// between two targets needs.
    /// </summary>
    public const uint Framebuffer = 0x8D40,
        ReadFramebuffer = 0x8CA8,
        DrawFramebuffer = 0x8CA9,
        ColorAttachment = 0x8CE0,
        DepthAttachment = 0x8D00,
        FramebufferComplete = 0x8CD5;
    public const uint BoundFramebuffer = 0x8CA6,
        Renderbuffer = 0x8D41,
        MaxSamples = 0x8D57,
        BaseLevel = 0x813C,
        MaxLevel = 0x813D,
        TimeElapsed = 0x88BF,
        QueryResult = 0x8866,
        QueryIsReady = 0x8867;
    public const uint VertexShader = 0x8B31,
        FragmentShader = 0x8B30,
        CompileStatus = 0x8B81,
        LinkStatus = 0x8B82;
    /// <summary>
    /// Rows of pixels are taken to start at multiples of 4 bytes unless these are changed. With the
    /// default, an upload of one-byte pixels 5 wide would step 8 bytes per row, so GlyphAtlas sets
    /// 1.
    /// </summary>
    public const uint PackAlignment = 0x0D05,
        UnpackAlignment = 0x0CF5,
        Renderer = 0x1F01,
        Version = 0x1F02;

    /// <summary>
    /// Functions with the same signature share a declaration. Neither the compiler nor Load
    /// compares a signature with the real function, so a wrong parameter type shows up only as
    /// broken calls.
    /// </summary>
    public static delegate* unmanaged<uint, void> Enable,
        Disable,
        DepthFunc,
        ActiveTexture,
        UseProgram,
        DeleteProgram,
        DeleteShader,
        BindVertexArray,
        CompileShader,
        LinkProgram,
        FrontFace,
        CullSide,
        GenerateMipmap,
        DrawBuffer,
        ReadBuffer;
    public static delegate* unmanaged<uint> CreateProgram;
    public static delegate* unmanaged<uint, uint> CreateShader,
        CheckFramebufferStatus;
    public static delegate* unmanaged<uint, uint, void> BindTexture,
        BindBuffer,
        BindFramebuffer,
        AttachShader,
        BlendFunc;
    public static delegate* unmanaged<uint, uint, uint, uint, void> BlendFuncSeparate;
    public static delegate* unmanaged<uint, uint, uint, void> TexBuffer;
    public static delegate* unmanaged<int, uint*, void> GenTextures,
        GenBuffers,
        GenVertexArrays,
        GenFramebuffers,
        DeleteTextures,
        DeleteBuffers,
        DeleteVertexArrays,
        DeleteFramebuffers;
    /// <summary>
    /// The size is in bytes, and a null pointer reserves storage without filling it.
    /// </summary>
    public static delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    /// <summary>
    /// The byte says whether integers are scaled: with 1, a colour byte of 255 reaches the shader
    /// as 1.0. The last value is an offset into the bound buffer, not an address.
    /// </summary>
    public static delegate* unmanaged<uint, int, uint, byte, int, nint, void> VertexAttribPointer;
    /// <summary>
    /// Hands integers to the shader unconverted, so it has no scaling flag.
    /// </summary>
    public static delegate* unmanaged<uint, int, uint, int, nint, void> VertexAttribIPointer;
    public static delegate* unmanaged<uint, void> EnableVertexAttribArray;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexSubImage2D;
    public static delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public static delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public static delegate* unmanaged<int, int, int, int, void> Viewport,
        Scissor;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<uint, void> Clear;
    /// <summary>
    /// Also governs Clear: with 0 set, the depth buffer isn't cleared.
    /// </summary>
    public static delegate* unmanaged<byte, void> DepthMask;
    public static delegate* unmanaged<float, float, void> PolygonOffset;
    /// <summary>
    /// The last argument is a byte offset into the index buffer of the bound vertex array.
    /// </summary>
    public static delegate* unmanaged<uint, int, uint, nint, void> DrawElements;
    public static delegate* unmanaged<uint, int, uint, nint, int, void> DrawElementsInstanced;
    public static delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<uint, uint, int*, void> GetShaderiv,
        GetProgramiv;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog,
        GetProgramInfoLog;
    /// <summary>
    /// Gives -1 for a name that the linked program doesn't use; setting a uniform at -1 does
    /// nothing.
    /// </summary>
    public static delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public static delegate* unmanaged<int, int, void> Uniform1i;
    public static delegate* unmanaged<int, float, void> Uniform1f;
    public static delegate* unmanaged<int, int, float*, void> Uniform4fv;
    public static delegate* unmanaged<int, int, byte, float*, void> UniformMatrix4fv;
    public static delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> BlitFramebuffer;
    public static delegate* unmanaged<uint, int, void> PixelStorei;
    public static delegate* unmanaged<uint, byte*> GetString;
    public static delegate* unmanaged<uint, int*, void> GetIntegerv;
    public static delegate* unmanaged<int, uint*, void> GenRenderbuffers,
        DeleteRenderbuffers,
        GenQueries;
    public static delegate* unmanaged<uint, uint, void> BindRenderbuffer,
        BeginQuery;
    public static delegate* unmanaged<uint, int, uint, int, int, void> RenderbufferStorageMultisample;
    public static delegate* unmanaged<uint, uint, uint, uint, void> FramebufferRenderbuffer;
    public static delegate* unmanaged<uint, void> EndQuery;
    /// <summary>
    /// Asking for QueryResult waits until the GPU is done; QueryIsReady tells beforehand whether it
    /// would.
    /// </summary>
    public static delegate* unmanaged<uint, uint, ulong*, void> GetQueryObjectui64v;

    /// <summary>
    /// GetFields returns the public fields, and those that aren't constants are taken for
    /// functions. Any other public static field added here would be looked up too and make this
    /// throw.
    /// </summary>
    public static void Load()
    {
        foreach (var field in typeof(Gl).GetFields())
        {
            if (field.IsLiteral)
                continue;
            var name = "gl" + (field.Name == nameof(CullSide) ? "CullFace" : field.Name);
            var address = SDL.SDL3.SDL_GL_GetProcAddress(name);
            if (address == 0)
                throw new InvalidOperationException($"This machine's OpenGL has no {name}; version 3.3 is needed.");
            field.SetValue(null, address);
        }
    }

    /// <summary>
    /// Makes a single object. The pointer is read when the argument is passed, so a field
    /// initializer that calls this must run after Load.
    /// </summary>
    public static uint Make(delegate* unmanaged<int, uint*, void> generate)
    {
        uint id;
        generate(1, &id);
        return id;
    }

    /// <summary>
    /// Zero marks an id as gone, so a second call does nothing. The copy gives the driver a stack
    /// address, since the reference may point into an object that the garbage collector can move.
    /// </summary>
    public static void Delete(delegate* unmanaged<int, uint*, void> delete, ref uint id)
    {
        if (id == 0)
            return;
        var old = id;
        delete(1, &old);
        id = 0;
    }

    /// <summary>
    /// A null answer from the driver becomes an empty string.
    /// </summary>
    public static string Text(uint name) => Marshal.PtrToStringUTF8((nint)GetString(name)) ?? "";

    /// <summary>
    /// Replaces the whole storage of the buffer bound to the target, so that buffer must be bound
    /// first. The length is widened before multiplying, which keeps large sizes from overflowing an
    /// int: 40 corners of 56 bytes make 2240.
    /// </summary>
    public static void Fill<T>(uint target, ReadOnlySpan<T> data, uint usage)
        where T : unmanaged
    {
        fixed (T* start = data)
            BufferData(target, (nint)data.Length * sizeof(T), start, usage);
    }

    /// <summary>
    /// Acts on the program in use. The value comes by reference and must be pinned, while the
    /// Vector4 below is a copy on the stack.
    /// </summary>
    public static void Set(int location, in Matrix4x4 value)
    {
        // The rows of the matrix in memory are the columns of the matrix in the shader, which multiplies from the left.
        fixed (Matrix4x4* start = &value)
            UniformMatrix4fv(location, 1, 0, (float*)start);
    }

    public static void Set(int location, Vector4 value) => Uniform4fv(location, 1, (float*)&value);
}
