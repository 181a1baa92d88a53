/*
 * Checks which batches of a canvas picture count as standing still, so that they need not be taken
 * as moving. Pass counts the frame number up and calls a paint action; Paint refills the shared
 * picture with a left batch (index 0) and a right batch (index 1) and hands it to Follow. The
 * tests then ask Stands for a batch, which answers for the frame followed last.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class CanvasStillnessTests
{
    readonly CanvasPicture picture = new();
    readonly CanvasStillness stillness = new();
    readonly Texture left = new("left", 8, 8),
        right = new("right", 8, 8);
    readonly Material gleam = new("gleam", Shaders.Gleam),
        frame = new("frame", Shaders.Frame);
    long now;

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
    [InlineData("position on the screen")]
    [InlineData("gap")]
    public void A_change_of_any_kind_is_noticed(string change)
    {
        // One frame more than the first patience is enough for an unchanged batch to stand, which
        // the next line makes sure of before anything is changed.
        Pass(CanvasStillness.FirstPatience + 1, _ => Paint(material: gleam));
        Assert.True(stillness.Stands(0));
        var rightX = 0f;
        switch (change)
        {
            case "texture":
                left.Touch();
                right.Touch();
                break;
            case "gleam":
                gleam.SetFloat("_Gleam_Position", 0.5f);
                break;
            case "vertex":
                rightX = 1;
                break;
            case "clip":
                // Clip and matrix are set on the picture itself and not through Paint, so they
                // have to outlast the Begin that opens the next frame.
                picture.Clips[0] = new FlatClip(default, Vector2.One, 0, 0);
                break;
            case "position on the screen":
                picture.Matrix = Matrix4x4.CreateScale(2);
                break;
            case "gap":
                // Pass adds one more, so Follow gets a number two higher than the last and sees a
                // frame left out.
                now++;
                break;
        }

        Pass(1, _ => Paint(rightX: rightX, material: gleam));

        Assert.False(stillness.Stands(1));
        Assert.Equal(now, stillness.Since(1));
    }

    [Fact]
    public void A_batch_stands_although_others_before_it_have_more_to_show()
    {
        // The left batch has 2, 3, 1, 2 ... quads, so the count of vertices before the right batch
        // changes while its own four stay the same.
        var standsAfter = Pass(CanvasStillness.FirstPatience + 1, frame => Paint(leftQuads: 1 + (int)frame % 3));

        Assert.Equal([false, true], standsAfter);
    }

    [Fact]
    public void What_moves_by_itself_never_stands() =>
        Assert.Equal([false, false], Pass(CanvasStillness.FirstPatience + 1, _ => Paint(material: frame)));

    [Fact]
    public void What_keeps_changing_now_and_then_soon_counts_as_moving()
    {
        var standing = 0;
        // In 2000 frames the right batch moves once per hundred. It must stand at some time, but
        // in no more than a fifth of the frames, so patience has to grow with repeated changes.
        for (var turn = 0; turn < 20; turn++)
            Pass(
                100,
                _ =>
                {
                    Paint(rightX: turn);
                    standing += stillness.Stands(1) ? 1 : 0;
                }
            );

        Assert.InRange(standing, 1, 400);
    }

    void Paint(float leftX = 0, float rightX = 0, int leftQuads = 1, Material? material = null)
    {
        picture.Begin();
        foreach (ref var vertex in picture.Add(leftQuads * 4, left, material: material))
            vertex = new FlatVertex { Position = new Vector2(leftX, 0) };
        foreach (ref var vertex in picture.Add(4, right, material: material))
            vertex = new FlatVertex { Position = new Vector2(rightX, 0) };
        stillness.Follow(picture, now);
    }

    bool[] Pass(int frames, Action<long> paint)
    {
        for (var i = 0; i < frames; i++)
        {
            now++;
            paint(now);
        }
        return [stillness.Stands(0), stillness.Stands(1)];
    }
}
