// Points, rectangles and the matrices that carry them from one object's space into another's.
#pragma once

#include <cmath>

struct Point {
    double x = 0, y = 0;

    double length() const { return std::hypot(x, y); }
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double by) { return {a.x * by, a.y * by}; }
    friend bool operator==(Point, Point) = default;
};

struct Rectangle {
    double x = 0, y = 0, width = 0, height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    bool contains(Point point) const { return point.x >= x && point.x < right() && point.y >= y && point.y < bottom(); }
    Rectangle intersection(const Rectangle& other) const; // empty when they don't meet
    Rectangle united(const Rectangle& other) const;       // holds both, empty ones too
    friend bool operator==(const Rectangle&, const Rectangle&) = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    Rectangle apply(const Rectangle& area) const;                      // the upright rectangle around the turned one
    Matrix inverted() const;                                           // all zero when there is none
    friend Matrix operator*(const Matrix& outer, const Matrix& inner); // first the inner one, then the outer
};
