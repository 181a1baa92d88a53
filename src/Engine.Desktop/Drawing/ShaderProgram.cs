using System.Numerics;
using System.Text;

namespace Engine.Desktop.Drawing;

/// <summary>A compiled shader. Its source is a file in <c>Shaders</c>. The <c>#define</c>s choose a variant, and
/// <c>#include</c> inserts another file.</summary>
sealed unsafe class ShaderProgram : IDisposable
{
    readonly Dictionary<string, int> locations = [];
    readonly uint id;

    public ShaderProgram(string name, params ReadOnlySpan<string> defines)
    {
        var text = Read(name);
        var head = new StringBuilder("#version 330 core\n");
        foreach (var define in defines)
            head.Append("#define ").Append(define).Append('\n');
        id = Gl.CreateProgram();
        var vertex = Compile(Gl.VertexShader, head + "#define VERTEX\n" + text, name);
        var fragment = Compile(Gl.FragmentShader, head + text, name);
        Gl.AttachShader(id, vertex);
        Gl.AttachShader(id, fragment);
        Gl.LinkProgram(id);
        int linked;
        Gl.GetProgramiv(id, Gl.LinkStatus, &linked);
        if (linked == 0)
            throw new InvalidOperationException($"Shader {name} can't be linked: {Message(id, Gl.GetProgramInfoLog)}");
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
    }

    public void Dispose() => Gl.DeleteProgram(id);

    public ShaderProgram Use()
    {
        Gl.UseProgram(id);
        return this;
    }

    public int this[string name]
    {
        get
        {
            if (locations.TryGetValue(name, out var location))
                return location;
            fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
                return locations[name] = Gl.GetUniformLocation(id, text);
        }
    }

    public ShaderProgram Set(string name, Vector4 value)
    {
        Gl.Set(this[name], value);
        return this;
    }

    public ShaderProgram Set(string name, Vector3 value) => Set(name, new Vector4(value, 0));

    public ShaderProgram Set(string name, in Matrix4x4 value)
    {
        Gl.Set(this[name], value);
        return this;
    }

    public ShaderProgram Set(string name, int value)
    {
        Gl.Uniform1i(this[name], value);
        return this;
    }

    public ShaderProgram Set(string name, float value)
    {
        Gl.Uniform1f(this[name], value);
        return this;
    }

    static string Read(string name)
    {
        using var stream =
            typeof(ShaderProgram).Assembly.GetManifestResourceStream(name + ".glsl")
            ?? throw new InvalidOperationException($"There is no shader {name}.");
        var lines = new StreamReader(stream).ReadToEnd().Split('\n');
        return string.Join(
            '\n',
            lines.Select(line => line.StartsWith("#include ", StringComparison.Ordinal) ? Read(line[9..].Trim()) : line)
        );
    }

    static uint Compile(uint kind, string text, string name)
    {
        var shader = Gl.CreateShader(kind);
        fixed (byte* start = Encoding.ASCII.GetBytes(text + '\0'))
            Gl.ShaderSource(shader, 1, &start, null);
        Gl.CompileShader(shader);
        int compiled;
        Gl.GetShaderiv(shader, Gl.CompileStatus, &compiled);
        return compiled != 0
            ? shader
            : throw new InvalidOperationException($"Shader {name}: {Message(shader, Gl.GetShaderInfoLog)}");
    }

    static string Message(uint id, delegate* unmanaged<uint, int, int*, byte*, void> read)
    {
        var buffer = stackalloc byte[2048];
        int length;
        read(id, 2048, &length, buffer);
        return Encoding.UTF8.GetString(buffer, length);
    }
}
