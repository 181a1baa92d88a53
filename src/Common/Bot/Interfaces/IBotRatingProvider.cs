namespace Pexa.Common.Bot.Interfaces;

/// <summary>Where the bots learn how good the players of the room are.</summary>
public interface IBotRatingProvider
{
    int GetRating();
    void SetRealRoomRating(int rating);

    /// <summary>Drops what a tester has set.</summary>
    void ResetCheats();
    void SetCheatRoomRating(int rating);
}

/// <summary>The room's own rating, whatever testers say.</summary>
public sealed class ProdBotRatingProvider : IBotRatingProvider
{
    public int RoomRating { get; set; }

    public int GetRating() => RoomRating;

    public void SetRealRoomRating(int rating) => RoomRating = rating;

    public void ResetCheats() { }

    public void SetCheatRoomRating(int rating) { }
}

/// <summary>Lets a tester play against bots of any rating.</summary>
public sealed class DebugBotRatingProvider : IBotRatingProvider
{
    public int RoomRating { get; set; }
    public bool UseDebugRoomRating { get; set; }
    public int DebugRoomRating { get; set; }
    public int UsedRoomRating => UseDebugRoomRating ? DebugRoomRating : RoomRating;

    public int GetRating() => UsedRoomRating;

    public void SetRealRoomRating(int rating) => RoomRating = rating;

    public void ResetCheats() => UseDebugRoomRating = false;

    public void SetCheatRoomRating(int rating)
    {
        DebugRoomRating = rating;
        UseDebugRoomRating = true;
    }
}
