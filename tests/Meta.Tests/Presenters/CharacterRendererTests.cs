/*
 * Checks the size of the texture a character is drawn into, and which of several views steers the
 * camera that draws it. The tests make a renderer through New with their own settings, then read
 * back the texture or, through StraightAhead, the projection of the camera that targets it. The
 * menu lives as long as one test; the renderer is disposed before it by its using declaration.
 */
using System.Numerics;
using Engine.UI;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;

namespace Pexa.Meta.Tests;

public sealed class CharacterRendererTests : IDisposable
{
    readonly Menu _menu = new();

    /// <summary>
    /// The height is 1080 times the share, cut to the highest allowed, and the width follows the
    /// shape of the screen. 1080 cut to 720 gives 720 * 1920 / 1080 = 1280; 540 cut to 500 gives
    /// 1111.1, which is expected as 1112.
    /// </summary>
    [Theory]
    [InlineData(1920, 0.5f, 1000, 960, 540)]
    [InlineData(1920, 1, 720, 1280, 720)]
    [InlineData(2400, 0.5f, 500, 1112, 500)]
    public void The_picture_has_the_shape_of_the_screen_and_is_not_too_high(
        int screen,
        float share,
        int highest,
        int width,
        int height
    )
    {
        _menu.UI.Picture.Screen = new Vector2(screen, 1080);
        using var renderer = New(
            new() { RenderTextureScreenMultiplierMobile = share, MaxRendererTextureHeightMobile = highest }
        );
        Assert.Equal((width, height), (renderer.RenderTexture.Width, renderer.RenderTexture.Height));
    }

    [Fact]
    public void A_view_that_lets_go_of_the_camera_gives_it_back_to_the_one_before()
    {
        using var renderer = New(new() { RendererTextureCustomSizeMobile = new(400, 200) });
        renderer.SetCustomTexture();
        var camera = _menu.UI.Picture.Cameras.Single(camera => camera.Target == renderer.RenderTexture);
        renderer.UpdateCenter("first", new Vector2(0.25f, 0.5f), 2);
        renderer.UpdateCenter("second", new Vector2(0.5f, 0.75f), 1);
        // Centres run from 0 to 1 and StraightAhead from -1 to 1, so 0.5 becomes 0 and 0.75
        // becomes 0.5.
        Assert.Equal(new Vector2(0, 0.5f), StraightAhead(renderer));

        renderer.ResetCenter("second");
        Assert.Equal(new Vector2(-0.5f, 0), StraightAhead(renderer));
        renderer.ResetCenter("first");
        Assert.Null(camera.Projection);
    }

    [Fact]
    public void A_view_that_is_moved_under_a_window_leaves_the_picture_to_the_window()
    {
        using var renderer = New(
            new() { RenderTextureScreenMultiplierMobile = 1, MaxRendererTextureHeightMobile = 500 }
        );
        var lobby = AddView(250);
        _menu.Frames();
        var window = AddView(0);
        _menu.Frames();
        // The covered view frames itself once more and must not take the camera from the newer
        // one.
        lobby.Reframe();
        _menu.Frames();
        Assert.Equal(0, StraightAhead(renderer).X);
        window.Object.Active = false;
        Assert.Equal(0.5f, StraightAhead(renderer).X);

        HeroesRenderer AddView(float x)
        {
            var view = _menu.Add("View", x);
            // The image and the renderer are set while the view is off, so that both are there
            // when it is enabled.
            view.Active = false;
            var hero = view.Add<HeroesRenderer>();
            hero.HeroImage = _menu.Add("Picture", parent: view).Add<RawImage>();
            hero.SetDependency(renderer);
            view.Active = true;
            return hero;
        }
    }

    public void Dispose() => _menu.Dispose();

    /// <summary>Returns where the picture shows what the camera looks at, from -1 to 1.</summary>
    Vector2 StraightAhead(CharacterRenderer.CharacterRenderer renderer)
    {
        var camera = _menu.UI.Picture.Cameras.Single(camera => camera.Target == renderer.RenderTexture);
        var projection = camera.Projection!.Value;
        // With z equal to M34, W comes out as M34 squared plus M44. For a plain perspective that
        // is 1 whichever way the camera looks, so the point is in front of it.
        var point = Vector4.Transform(new Vector4(0, 0, projection.M34, 1), projection);
        return new Vector2(point.X, point.Y) / point.W;
    }

    CharacterRenderer.CharacterRenderer New(MetaHeroRenderSettings settings)
    {
        settings.CameraFOV = 20;
        var renderer = new CharacterRenderer.CharacterRenderer(_menu.UI, settings, new());
        renderer.Initialize();
        return renderer;
    }
}
