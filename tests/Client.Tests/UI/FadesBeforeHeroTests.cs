using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.Client.UI;

namespace Pexa.Tests;

public class FadesBeforeHeroTests
{
    /// <summary>The board is five metres wide and stands at the origin, the camera six metres before it.</summary>
    [Theory]
    [InlineData(0, 3, false)]
    [InlineData(0, 0.3f, true)]
    [InlineData(0, -2, true)]
    [InlineData(6, 3, true)]
    public void A_board_is_seen_through_while_the_hero_is_behind_it(float x, float z, bool isSolid)
    {
        var scene = new SceneStage(new RenderScene()) { Strict = true };
        var hero = new Vector3(x, 0, z);
        scene.Picture.Cameras.Add(new Camera { Position = new(0, 1, -6), Subject = hero });
        var board = scene.Create("Board");
        board.Local.Scale = 0.01f;
        board.Add<RectTransform>().SizeDelta = new(500, 300);
        var group = board.Add<CanvasGroup>();
        board.Add<FadesBeforeHero>();

        using var host = new GameHost { Strict = true };
        host.Add(scene);
        for (var i = 0; i < 30; i++)
            host.RunFrame(1f / 60);
        Assert.Equal(isSolid, group.Alpha == 1);
    }
}
