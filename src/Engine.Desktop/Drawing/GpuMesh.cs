/*
 * Holds one mesh in driver memory as a vertex array over a vertex buffer and an index buffer. The
 * constructor records the vertex layout once, Upload replaces the contents of both buffers, and
 * Draw takes its index count from the last upload. GpuCache compares Version with that of the mesh
 * to decide when to upload again.
 */
using System.Runtime.CompilerServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>A mesh in the memory of the driver.</summary>
sealed unsafe class GpuMesh : IDisposable
{
    uint array,
        vertices,
        indices;

    public int IndexCount { get; private set; }
    public int VertexCount { get; private set; }
    public int Version = -1;
    public int Number;
    public long LastUsed;

    public GpuMesh()
    {
        array = Gl.Make(Gl.GenVertexArrays);
        vertices = Gl.Make(Gl.GenBuffers);
        indices = Gl.Make(Gl.GenBuffers);
        Gl.BindVertexArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, vertices);
        Gl.BindBuffer(Gl.ElementBuffer, indices);
        // The offsets below follow the fields of Vertex in memory, so both must change together.
        // Attributes 2 and 5 turn bytes from 0 to 255 into 0 to 1, while 4 passes them on as whole
        // numbers.
        var size = sizeof(Vertex);
        for (var i = 0u; i < 6; i++)
            Gl.EnableVertexAttribArray(i);
        Gl.VertexAttribPointer(0, 3, Gl.Float, 0, size, 0);
        Gl.VertexAttribPointer(1, 3, Gl.Float, 0, size, 12);
        Gl.VertexAttribPointer(2, 4, Gl.UnsignedByte, 1, size, 24);
        Gl.VertexAttribPointer(3, 2, Gl.Float, 0, size, 28);
        Gl.VertexAttribIPointer(4, 4, Gl.UnsignedByte, size, 36);
        Gl.VertexAttribPointer(5, 4, Gl.UnsignedByte, 1, size, 40);
    }

    public void Upload(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles)
    {
        // The vertex array brings its index buffer with it, but not the array buffer, which is
        // therefore bound separately.
        Gl.BindVertexArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, vertices);
        Gl.Fill(Gl.ArrayBuffer, corners, Gl.StaticDraw);
        Gl.Fill(Gl.ElementBuffer, triangles, Gl.StaticDraw);
        IndexCount = triangles.Length;
        VertexCount = corners.Length;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Bind() => Gl.BindVertexArray(array);

    public void Draw(int instances = 1)
    {
        Gl.BindVertexArray(array);
        if (instances == 1)
            Gl.DrawElements(Gl.Triangles, IndexCount, Gl.UnsignedInt, 0);
        else
            Gl.DrawElementsInstanced(Gl.Triangles, IndexCount, Gl.UnsignedInt, 0, instances);
    }

    public void Dispose()
    {
        Gl.Delete(Gl.DeleteVertexArrays, ref array);
        Gl.Delete(Gl.DeleteBuffers, ref vertices);
        Gl.Delete(Gl.DeleteBuffers, ref indices);
    }
}
