using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class CanvasStillnessTests
{
    readonly CanvasPicture _picture = new();
    readonly CanvasStillness _stillness = new();
    readonly Texture _left = new("left", 8, 8),
        _right = new("right", 8, 8);
    readonly Material _gleam = new("gleam", Shaders.Gleam),
        _frame = new("frame", Shaders.Frame);
    long _now;

    [Fact]
    public void What_moves_leaves_the_rest_standing()
    {
        var standsAfter = Pass(CanvasStillness.FirstPatience + 1, frame => Paint(leftX: frame));

        Assert.Equal([false, true], standsAfter);
    }

    [Theory]
    [InlineData("texture")]
    [InlineData("gleam")]
    [InlineData("vertex")]
    [InlineData("clip")]
    [InlineData("place on the screen")]
    [InlineData("gap")]
    public void A_change_of_any_kind_is_noticed(string change)
    {
        Pass(CanvasStillness.FirstPatience + 1, _ => Paint(material: _gleam));
        Assert.True(_stillness.Stands(0));
        var rightX = 0f;
        switch (change)
        {
            case "texture":
                _left.Touch();
                _right.Touch();
                break;
            case "gleam":
                _gleam.SetFloat("_Gleam_Position", 0.5f);
                break;
            case "vertex":
                rightX = 1;
                break;
            case "clip":
                _picture.Clips[0] = new FlatClip(default, Vector2.One, 0, 0);
                break;
            case "place on the screen":
                _picture.Matrix = Matrix4x4.CreateScale(2);
                break;
            case "gap":
                _now++;
                break;
        }

        Pass(1, _ => Paint(rightX: rightX, material: _gleam));

        Assert.False(_stillness.Stands(1));
        Assert.Equal(_now, _stillness.Since(1));
    }

    [Fact]
    public void A_batch_stands_although_others_before_it_have_more_to_show()
    {
        var standsAfter = Pass(CanvasStillness.FirstPatience + 1, frame => Paint(leftQuads: 1 + (int)frame % 3));

        Assert.Equal([false, true], standsAfter);
    }

    [Fact]
    public void What_moves_by_itself_never_stands() =>
        Assert.Equal([false, false], Pass(CanvasStillness.FirstPatience + 1, _ => Paint(material: _frame)));

    [Fact]
    public void What_keeps_changing_now_and_then_soon_counts_as_moving()
    {
        var standing = 0;
        for (var turn = 0; turn < 20; turn++)
            Pass(
                100,
                _ =>
                {
                    Paint(rightX: turn);
                    standing += _stillness.Stands(1) ? 1 : 0;
                }
            );

        Assert.InRange(standing, 1, 400);
    }

    void Paint(float leftX = 0, float rightX = 0, int leftQuads = 1, Material? material = null)
    {
        _picture.Begin();
        foreach (ref var vertex in _picture.Add(leftQuads * 4, _left, material: material))
            vertex = new FlatVertex { Position = new Vector2(leftX, 0) };
        foreach (ref var vertex in _picture.Add(4, _right, material: material))
            vertex = new FlatVertex { Position = new Vector2(rightX, 0) };
        _stillness.Follow(_picture, _now);
    }

    bool[] Pass(int frames, Action<long> paint)
    {
        for (var i = 0; i < frames; i++)
        {
            _now++;
            paint(_now);
        }
        return [_stillness.Stands(0), _stillness.Stands(1)];
    }
}
