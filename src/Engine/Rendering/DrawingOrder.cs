namespace Tarnu.Engine;

/// <summary>When something see-through is drawn: by queue, sorting order, then distance, far before near.</summary>
internal readonly record struct DrawingOrder(int Queue, int SortingOrder, float Distance) : IComparable<DrawingOrder>
{
    public int CompareTo(DrawingOrder other)
        => Queue != other.Queue ? Queue.CompareTo(other.Queue)
            : SortingOrder != other.SortingOrder ? SortingOrder.CompareTo(other.SortingOrder)
            : other.Distance.CompareTo(Distance);
}
